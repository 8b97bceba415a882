import { lockState } from '#app/bridge/lock.ts'
import { LayerName } from '#app/layers/layer_name.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import { removeByCode, removeByDevice } from './keys_to_the_diary.ts'
import { UnlockView } from './unlock_view.tsx'

/** Takes the lock off for whoever can open it. `part` is the one that the person wants to be rid of. */
export function AppUnlockScreenLockPage({ part }: { readonly part: 'code' | 'device' }) {
  const closing = async (isRemoved: Promise<boolean>) => {
    const succeeded = await isRemoved
    if (succeeded) NavigationHelper.pop()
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
      />
    </>
  )
}
