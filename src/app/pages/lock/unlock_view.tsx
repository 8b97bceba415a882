import { FingerprintIcon } from '@phosphor-icons/react/Fingerprint'
import { LockSimpleOpenIcon } from '@phosphor-icons/react/LockSimpleOpen'
import { ScanSmileyIcon } from '@phosphor-icons/react/ScanSmiley'
import { type ReactNode, useEffect, useState } from 'react'
import { lockState } from '#app/bridge/lock.ts'
import { AppLock, BiometricsHelper } from '#app/device/biometrics_helper.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { proConfigStateProvider } from '#app/state/preferences/lock_settings_moods_and_places.ts'
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { AppTopBgView } from '#app/widgets/page/home_background.tsx'
import { S } from '#common/texts/s.ts'
import { formatDuration } from '#common/time/format_duration.ts'
import { PinPad } from './pin_pad.tsx'
import styles from './unlock_view.module.css'

interface Props {
  readonly onCode: (digits: string) => Promise<boolean>
  readonly onDevice: () => Promise<boolean>
  /** Button that closes the page without unlocking. The lock screen has none. */
  readonly cancelButton?: ReactNode
}

/**
 * Asks for the passcode. If the diary has no passcode, shows a button that asks the device to verify the user, for example by
 * fingerprint.
 */
export function UnlockView({ onCode, onDevice, cancelButton }: Props) {
  const { digits, hasKey } = useSignal(lockState)
  const wait = useSecondsToWait()
  const [hasFailed, setHasFailed] = useState(false)
  // The help text for a forgotten passcode stays visible after the wait, because the first waits are too short to read it.
  const [needsHelp, setNeedsHelp] = useState(false)
  if (wait > 0 && !needsHelp) setNeedsHelp(true)
  const askDevice = () =>
    void onDevice().then((succeeded) => setHasFailed(!succeeded && !BiometricsHelper.isAsking))
  if (digits === 0) {
    return (
      <LockBackground>
        <div className={styles.device}>
          <CalvorinView size={60} />
          <button type="button" className={styles.ask} onClick={askDevice}>
            {S.authenticate}
          </button>
          <p className={styles.help}>{hasFailed && S.lockHelp}</p>
          {cancelButton}
        </div>
      </LockBackground>
    )
  }
  return (
    <LockBackground>
      <PinPad
        heading={wait > 0 ? S.lockWait(formatDuration(wait)) : S.appLockVerifyPassword}
        count={digits}
        isDisabled={wait > 0}
        onCode={onCode}
        below={
          wait > 0 || (needsHelp && !cancelButton) ? (
            <p className={styles.help}>{S.lockHelp}</p>
          ) : (
            cancelButton
          )
        }
        beside={hasKey && <DeviceLockButton onTap={askDevice} />}
      />
    </LockBackground>
  )
}

/** Background of the lock screen and of the pages on which the user sets or removes a lock. */
export function LockBackground({ children }: { readonly children: ReactNode }) {
  return (
    <div className={styles.background}>
      <AppTopBgView />
      {children}
    </div>
  )
}

function DeviceLockButton({ onTap }: { readonly onTap: () => void }) {
  const type = useWatch(proConfigStateProvider, ({ appLockType }) => appLockType)
  const Icon =
    type === AppLock.face
      ? ScanSmileyIcon
      : type === AppLock.fingerprint
        ? FingerprintIcon
        : LockSimpleOpenIcon
  return (
    <button type="button" className={styles.deviceKey} aria-label={S.authenticate} onClick={onTap}>
      <Icon size={34} />
    </button>
  )
}

/** Returns how many seconds the user must still wait before trying another passcode. */
function useSecondsToWait(): number {
  const state = useSignal(lockState)
  const [left, setLeft] = useState(0)
  useEffect(() => {
    const end = performance.now() + state.wait
    const count = () => setLeft(Math.max(0, Math.ceil((end - performance.now()) / 1000)))
    count()
    if (state.wait === 0) return
    const timer = setInterval(count, 200)
    return () => clearInterval(timer)
  }, [state])
  return left
}
