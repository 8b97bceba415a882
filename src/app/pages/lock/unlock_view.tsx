import { FingerprintIcon } from '@phosphor-icons/react/Fingerprint'
import { LockSimpleOpenIcon } from '@phosphor-icons/react/LockSimpleOpen'
import { ScanSmileyIcon } from '@phosphor-icons/react/ScanSmiley'
import { type ReactNode, useEffect, useState } from 'react'
import { lockState } from '#app/bridge/lock.ts'
import { AppLock, BiometricsHelper } from '#app/device/biometrics_helper.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { proConfigStateProvider } from '#app/state/preferences/pro_config_state.ts'
import { AppTopBgView } from '#app/widgets/page/app_top_bg_view.tsx'
import { CalvorinView } from '#app/widgets/signs/calvorin_view.tsx'
import { S } from '#common/texts/s.ts'
import { formatDuration } from '#common/time/format_duration.ts'
import { PinPad } from './pin_pad.tsx'
import styles from './unlock_view.module.css'

interface Props {
  readonly onCode: (digits: string) => Promise<boolean>
  readonly onDevice: () => Promise<boolean>
  /** A way out, where the diary is open. */
  readonly leave?: ReactNode
}

/** Asks for the passcode, or where there is none for the device's own key. */
export function UnlockView({ onCode, onDevice, leave }: Props) {
  const { digits, hasKey } = useSignal(lockState)
  const wait = useWait()
  const [hasFailed, setHasFailed] = useState(false)
  // The first waits are over before anybody has read what helps.
  const [needsHelp, setNeedsHelp] = useState(false)
  if (wait > 0 && !needsHelp) setNeedsHelp(true)
  const askDevice = () =>
    void onDevice().then((succeeded) => setHasFailed(!succeeded && !BiometricsHelper.isAsking))
  if (digits === 0) {
    return (
      <LockPaper>
        <div className={styles.device}>
          <CalvorinView size={60} />
          <button type="button" className={styles.ask} onClick={askDevice}>
            {S.authenticate}
          </button>
          <p className={styles.help}>{hasFailed && S.lockHelp}</p>
          {leave}
        </div>
      </LockPaper>
    )
  }
  return (
    <LockPaper>
      <PinPad
        heading={wait > 0 ? S.lockWait(formatDuration(wait)) : S.appLockVerifyPassword}
        count={digits}
        isIdle={wait > 0}
        onCode={onCode}
        below={wait > 0 || (needsHelp && !leave) ? <p className={styles.help}>{S.lockHelp}</p> : leave}
        beside={hasKey && <DeviceLockButton onTap={askDevice} />}
      />
    </LockPaper>
  )
}

/** What every page of the lock lies on. */
export function LockPaper({ children }: { readonly children: ReactNode }) {
  return (
    <div className={styles.paper}>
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

/** The whole seconds until a code counts again. */
function useWait(): number {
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
