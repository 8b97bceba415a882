/*
 * Follows one pairing from the first request to the start of a transfer, driven by the `pairing`
 * status that the nearby devices provider holds. The widget keeps almost no state of its own: the
 * buttons call the core, and the display follows when the watched status changes. While the step
 * is 'pairing', digits come with a button to confirm them. After success, the transfer can be
 * started only when no digits are left to compare, and the user picks its direction first.
 */
import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import { CheckCircleIcon } from '@phosphor-icons/react/CheckCircle'
import { WarningCircleIcon } from '@phosphor-icons/react/WarningCircle'
import { type ReactNode, useEffect, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { nearbyDevicesProvider } from '#app/state/nearby/nearby_devices.ts'
import { startSyncOrToast } from '#app/state/sync/start_sync.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { SpinnerIcon } from '#app/widgets/icons/spinner_icon.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { useSingleRun } from '#app/widgets/use_single_run.ts'
import type {
  LocalNetworkPairingStatus,
  LocalNetworkSyncType,
} from '#common/records/nearby/local_network_status.ts'
import { S } from '#common/texts/s.ts'
import styles from './find_and_pair_devices/local_send_sync_page.module.css'
import { PairingDigitsToCompare } from './pairing_digits_to_compare.tsx'
import { LocalSendTypeSelectorPage } from './transfer_direction/local_send_type_selector.tsx'

type Step = LocalNetworkPairingStatus['step']

/**
 * The `Record` type makes the compiler demand an icon for each new step. The widget returns before
 * it would use the icon for 'none'.
 */
const stepIcons: Record<Step, ReactNode> = {
  none: <ArrowsClockwiseIcon size={20} />,
  pairing: <SpinnerIcon />,
  succeeded: <CheckCircleIcon size={20} weight="fill" className={styles.running} />,
  failed: <WarningCircleIcon size={20} weight="fill" className={styles.failed} />,
}

/** Shows the status of the pairing with another device, and a button to start the transfer. */
export function PairingStatusWidget() {
  const pairing = useWatch(nearbyDevicesProvider, (status) => status.pairing)
  const { step, statusMessage, pairingDevice, digits } = pairing
  useAcceptanceQuestion(pairing)
  const startSync = useSingleRun(chooseAndSync)
  // Must stay below the hooks, because React needs the same hooks in the same order on each
  // render.
  if (step === 'none') return null
  // The pairing is accepted on this device, but the user of the other device still has to compare the digits and confirm or
  // cancel.
  const isUnconfirmed = step === 'succeeded' && digits !== null
  // Step 'succeeded' with digits still set shows the spinner and hides the start button. Once the
  // digits are null, the check mark and the button appear. The `key` on the digits gives new
  // digits a fresh component, so an earlier confirmation doesn't carry over to them.
  return (
    <AppSection>
      <AppListTile
        title={S.pairingStatusLabel}
        subtitle={isUnconfirmed ? S.pairingVerifying : (statusMessage ?? S.pairingReadyMessage)}
        trailing={stepIcons[isUnconfirmed ? 'pairing' : step]}
      />
      {pairingDevice !== null && (
        <AppListTile
          title={S.targetDeviceTitle}
          subtitle={pairingDevice}
          trailing={<ActionButtons step={step} />}
        />
      )}
      {digits !== null &&
        (step === 'pairing' ? (
          <DigitsToConfirm key={digits} digits={digits} />
        ) : (
          <PairingDigitsToCompare digits={digits} hint={S.confirmDigitsThere} />
        ))}
      {step === 'succeeded' && !isUnconfirmed && (
        <AppListTile
          title={S.syncNowSectionTitle}
          subtitle={S.afterPairingSyncHint}
          trailing={<AppButton size="small" text={S.startSyncAction} onTap={startSync} />}
        />
      )}
    </AppSection>
  )
}

/**
 * If the other device can't show pairing digits, asks whether the user has accepted the pairing there. If not, forgets that
 * device: it could be a stranger's device with the same name.
 */
function useAcceptanceQuestion({ isUnverified, pairingDevice }: LocalNetworkPairingStatus): void {
  useEffect(() => {
    if (!isUnverified) return
    // Turns false when the pairing changes or the widget goes away, so that a late answer can't
    // confirm or clear a different pairing.
    let isPending = true
    const ask = async () => {
      const hasAccepted = await NavigationHelper.showWarn({
        title: S.acceptedThereQuestion(pairingDevice ?? ''),
        content: S.acceptedThereExplanation,
        confirm: S.acceptedThereAction,
      })
      if (!isPending) return
      // Null stands for a confirmation without digits. A dialog that ends with any falsy answer
      // clears the pairing, just like a refusal.
      await (hasAccepted ? core.nearby.confirmPairing(null) : core.nearby.clearPairing())
    }
    void ask().catch(() => {})
    return () => {
      isPending = false
    }
  }, [isUnverified, pairingDevice])
}

function DigitsToConfirm({ digits }: { readonly digits: string }) {
  const [isConfirmed, setIsConfirmed] = useState(false)
  const confirm = () => {
    // Hides the button before the core answers, so a second tap can't send the confirmation twice.
    // If the call fails, the button comes back for another try.
    setIsConfirmed(true)
    void core.nearby.confirmPairing(digits).catch(() => setIsConfirmed(false))
  }
  return (
    <PairingDigitsToCompare digits={digits} hint={isConfirmed ? S.nowAcceptThere : S.sameDigitsQuestion}>
      {!isConfirmed && <AppButton size="small" text={S.sameDigitsAction} onTap={confirm} />}
    </PairingDigitsToCompare>
  )
}

function ActionButtons({ step }: { readonly step: Step }) {
  const { discovery, pairing } = useWatch(nearbyDevicesProvider)
  const clear = () => void core.nearby.clearPairing().catch(() => {})
  const retry = () => {
    // A retry needs the device to be in the current discovery list, found by the address of the
    // failed pairing. If it has left the list, the user gets a toast and no request is sent.
    const device = discovery.discoveredDevices.find(({ ip }) => ip === pairing.pairingIp)
    if (device) void core.nearby.requestDevicePairing(device.ip).catch(() => {})
    else ToastHelper.showToast(S.deviceRemovedFromListToast)
  }
  return (
    <span className={styles.buttons}>
      {step === 'failed' && <AppButton size="small" text={S.retryAction} onTap={retry} />}
      <AppButton
        size="small"
        look="secondary"
        text={step === 'pairing' ? S.cancel : S.clearAction}
        onTap={clear}
      />
    </span>
  )
}

async function chooseAndSync(): Promise<void> {
  const type = await NavigationHelper.showCenterDialog<LocalNetworkSyncType>(<LocalSendTypeSelectorPage />, {
    pageName: 'LocalSendTypeSelector',
  })
  // Null means that the dialog was closed without a choice, so no transfer starts.
  if (type !== null) await startSyncOrToast(() => core.nearby.startLocalNetworkSync(type))
}
