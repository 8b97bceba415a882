import { useEffect, useRef } from 'react'
import { lockState } from '#app/bridge/lock.ts'
import { BiometricsHelper } from '#app/device/biometrics_helper.ts'
import { useLayerFocus } from '#app/layers/use_layer_focus.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { proConfigStateProvider } from '#app/state/preferences/lock_settings_moods_and_places.ts'
import { S } from '#common/texts/s.ts'
import styles from './lock_screen.module.css'
import { unlockByDevice, unlockByPasscode } from './unlock_methods.ts'
import { UnlockView } from './unlock_view.tsx'

/** Covers the whole app while the diary is locked. The pages below stay open. */
export function LockScreen() {
  const cover = useRef<HTMLDivElement>(null)
  useLayerFocus(cover, true)
  const asksAutomatically = useWatch(proConfigStateProvider, ({ autoUnlock }) => autoUnlock)
  useEffect(() => {
    if (!asksAutomatically) return
    const ask = () => {
      if (!document.hidden && !BiometricsHelper.isAsking && lockState.value.hasKey) void unlockByDevice()
    }
    // The device's fingerprint prompt may hide the page. After the user has closed the prompt, it must not open again by
    // itself.
    let isReturning = true
    const onChange = () => {
      if (document.hidden) isReturning = !BiometricsHelper.isAsking
      else if (isReturning) ask()
    }
    ask()
    document.addEventListener('visibilitychange', onChange)
    return () => document.removeEventListener('visibilitychange', onChange)
  }, [asksAutomatically])
  return (
    <div ref={cover} className={styles.cover} role="dialog" aria-modal aria-label={S.appLock} tabIndex={-1}>
      <UnlockView onCode={unlockByPasscode} onDevice={unlockByDevice} />
    </div>
  )
}
