/*
 * Presents one incoming pairing request and turns the user's reaction into the value that the
 * dialog's layer is closed with. The buttons close the layer with true or false, and a countdown
 * that runs out closes it with false. The dialog also watches the shared list of requests and
 * closes itself without a value once its own request is gone from there. Nothing here calls the
 * core, so the answer takes effect only through that value.
 */
import { CheckIcon } from '@phosphor-icons/react/Check'
import { DevicesIcon } from '@phosphor-icons/react/Devices'
import { DeviceTabletIcon } from '@phosphor-icons/react/DeviceTablet'
import { TimerIcon } from '@phosphor-icons/react/Timer'
import { XIcon } from '@phosphor-icons/react/X'
import { useEffect, useState } from 'react'
import { ignoresDoubleTap } from '#app/layers/double_taps.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { nearbyDevicesProvider } from '#app/state/nearby/nearby_devices.ts'
import type { ReceivedPairingRequest } from '#common/records/nearby/local_network_status.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { PairingDigitsToCompare } from './pairing_digits_to_compare.tsx'
import styles from './pairing_request_dialog.module.css'

/** The countdown is highlighted when this many seconds are left. */
const highlightedSeconds = 5

/** Asks whether to accept another device's pairing request. Returns false if the user doesn't answer in time. */
export function PairingRequestDialog({ request }: { readonly request: ReceivedPairingRequest }) {
  const { layer, titleId } = useLayer()
  // This can be 0 or less for one render, before the effect below closes the dialog, so the
  // countdown text shows at least 1.
  const seconds = useSecondsUntil(request.until)
  const isPending = useWatch(nearbyDevicesProvider, ({ requests }) =>
    requests.some(({ requestId }) => requestId === request.requestId),
  )
  useEffect(() => {
    // The order matters: a request that has left the list closes the dialog without a value, even
    // if its time has run out too, so a withdrawn request doesn't count as a refusal.
    if (!isPending) layers.close(layer)
    else if (seconds < 1) layers.close(layer, false)
  }, [layer, isPending, seconds])
  return (
    <div className={styles.card}>
      <h2 id={titleId} className={styles.title}>
        <DevicesIcon size={22} />
        {S.devicePairingRequestTitle}
      </h2>
      <div className={styles.device}>
        <span className={styles.icon}>
          <DeviceTabletIcon size={22} />
        </span>
        <div className={styles.words}>
          <p className={styles.name}>{request.name}</p>
          <p className={styles.ip}>{S.pairingDeviceIpLabel(request.ip)}</p>
        </div>
      </div>
      <p className={styles.question}>{S.pairingConnectionPurpose}</p>
      <p className={styles.question}>{S.confirmCorrectDeviceHint}</p>
      {request.digits === null ? (
        <p className={styles.question}>{S.acceptIfRequestedThere}</p>
      ) : (
        <PairingDigitsToCompare digits={request.digits} hint={S.acceptIfSameDigits} />
      )}
      <p className={styles.time} data-few={seconds <= highlightedSeconds}>
        <TimerIcon size={18} />
        {S.pairingRequestCountdown(Math.max(1, seconds))}
      </p>
      <div className={styles.buttons}>
        <button type="button" {...ignoresDoubleTap} onClick={() => layers.close(layer, false)}>
          <XIcon size={18} />
          {S.rejectAction}
        </button>
        <button type="button" {...ignoresDoubleTap} onClick={() => layers.close(layer, true)}>
          <CheckIcon size={18} />
          {S.agreeAction}
        </button>
      </div>
    </div>
  )
}

function useSecondsUntil(end: number): number {
  // Rounds up, so 4200 ms show as 5 and the result falls below 1 only when `end` is reached.
  const secondsLeft = () => Math.ceil((end - now()) / 1000)
  const [seconds, setSeconds] = useState(secondsLeft)
  useEffect(() => {
    // Reads the clock again at each tick instead of subtracting 1, so late or skipped ticks don't
    // make the countdown drift.
    const tick = setInterval(() => setSeconds(Math.ceil((end - now()) / 1000)), 1000)
    return () => clearInterval(tick)
  }, [end])
  return seconds
}
