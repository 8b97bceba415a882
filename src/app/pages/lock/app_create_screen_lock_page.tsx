/*
 * Collects a four-digit passcode twice and stores it if both entries match. `first` holds the
 * state: while it is '', the next code is the first entry, otherwise the confirmation. The heading
 * follows from it too.
 */
import { useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { lockState } from '#app/bridge/lock.ts'
import { retryCall } from '#app/bridge/retry_call.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { S } from '#common/texts/s.ts'
import { CancelLockChangeButton } from './cancel_lock_change_button.tsx'
import { PinPad } from './pin_pad.tsx'
import { LockBackground } from './unlock_view.tsx'

/** Page to set a new passcode. The user must enter it twice, and starts again if the two differ. */
export function AppCreateScreenLockPage() {
  const { layer } = useLayer()
  const [first, setFirst] = useState('')
  const onCode = async (digits: string) => {
    if (first === '') {
      setFirst(digits)
      return true
    }
    // Reset before comparing, so every second entry ends the round. After 1234 and 1243 the answer
    // is false, and the next code counts as a first entry again.
    setFirst('')
    if (digits !== first) return false
    await saveOrToast(async () => {
      lockState.value = await retryCall(() => core.lock.setCode(digits))
      // Reached only once `setCode` has succeeded, so a failure leaves the page open.
      layers.close(layer)
    })
    return true
  }
  return (
    <LockBackground>
      <ScreenReaderTitle text={S.appLockSetPassword} />
      <PinPad
        heading={first === '' ? S.appLockSetPassword : S.appLockConfirmPassword}
        count={4}
        onCode={onCode}
        below={<CancelLockChangeButton />}
      />
    </LockBackground>
  )
}
