import { useEffect } from 'react'
import { isLocked, lockState } from '#app/bridge/lock.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { CancelLockChangeButton } from '#app/pages/lock/cancel_lock_change_button.tsx'
import { removeLock, removePasscode } from '#app/pages/lock/unlock_methods.ts'
import { UnlockView } from '#app/pages/lock/unlock_view.tsx'
import { S } from '#common/texts/s.ts'

/**
 * Page that removes the diary's lock. Entering the passcode removes the passcode, and verifying the user by the device removes
 * both the passcode and the device key. `part` is the lock that the user wants to remove. It only matters if the user enters
 * the passcode and the device then doesn't verify them: the device key is removed if it is the wanted part, otherwise nothing.
 */
export function AppUnlockScreenLockPage({ part }: { readonly part: 'code' | 'device' }) {
  const { layer } = useLayer()
  // Closes this page when the diary is locked. The page looks like the lock screen, so a returning user would enter the
  // passcode to unlock the diary and remove the lock instead.
  useEffect(() => isLocked.subscribe((isNowLocked) => isNowLocked && layers.close(layer)), [layer])
  const onCode = async (digits: string) => {
    const fallback = part === 'device' ? 'device' : 'nothing'
    const { isRight, isRemoved } = await removePasscode(digits, lockState.value.hasKey, fallback)
    if (isRemoved) layers.close(layer)
    return isRight
  }
  const onDevice = async () => {
    const isRemoved = await removeLock()
    if (isRemoved) layers.close(layer)
    return isRemoved
  }
  return (
    <>
      <ScreenReaderTitle text={S.appLockVerifyPassword} />
      <UnlockView onCode={onCode} onDevice={onDevice} cancelButton={<CancelLockChangeButton />} />
    </>
  )
}
