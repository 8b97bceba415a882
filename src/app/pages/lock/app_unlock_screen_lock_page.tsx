import { useEffect } from 'react'
import { isLocked, lockState } from '#app/bridge/lock.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { S } from '#common/texts/s.ts'
import { CancelLockButton } from './cancel_lock_button.tsx'
import { removeLock, removePasscode } from './unlock_methods.ts'
import { UnlockView } from './unlock_view.tsx'

/** Takes the lock off for whoever can open it. `part` is the one that the person wants to be rid of. */
export function AppUnlockScreenLockPage({ part }: { readonly part: 'code' | 'device' }) {
  const { layer } = useLayer()
  // Whoever comes back and types the code wants to come in. They would find the same pad, and type the lock away.
  useEffect(() => isLocked.subscribe((isDown) => isDown && layers.close(layer)), [layer])
  const closing = async (isRemoved: Promise<boolean>) => {
    const succeeded = await isRemoved
    if (succeeded) layers.close(layer)
    return succeeded
  }
  return (
    <>
      <ScreenReaderTitle text={S.appLockVerifyPassword} />
      <UnlockView
        onCode={(digits) =>
          closing(removePasscode(digits, lockState.value.hasKey, part === 'device' ? 'device' : 'nothing'))
        }
        onDevice={() => closing(removeLock())}
        leave={<CancelLockButton />}
      />
    </>
  )
}
