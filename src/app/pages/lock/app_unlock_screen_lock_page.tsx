import { useEffect } from 'react'
import { isLocked, lockState } from '#app/bridge/lock.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { LayerName } from '#app/layers/layer_name.tsx'
import { layers } from '#app/layers/layers.ts'
import { S } from '#common/texts/s.ts'
import { removeByCode, removeByDevice } from './keys_to_the_diary.ts'
import { LeaveButton } from './leave_button.tsx'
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
      <LayerName text={S.appLockVerifyPassword} />
      <UnlockView
        onCode={(digits) =>
          closing(removeByCode(digits, lockState.value.hasKey, part === 'device' ? 'device' : 'nothing'))
        }
        onDevice={() => closing(removeByDevice())}
        leave={<LeaveButton />}
      />
    </>
  )
}
