import { SignOutIcon } from '@phosphor-icons/react/SignOut'
import { useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { lockState } from '#app/bridge/lock.ts'
import { untilAnswered } from '#app/bridge/until_answered.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { LayerName } from '#app/layers/layer_name.tsx'
import { layers } from '#app/layers/layers.ts'
import { telling } from '#app/layers/telling.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { S } from '#common/texts/s.ts'
import { PinPad } from './pin_pad.tsx'
import { LockPaper } from './unlock_view.tsx'

/** Takes a new passcode, which has to be typed twice. Two different ones begin anew. */
export function AppCreateScreenLockPage() {
  const { layer } = useLayer()
  const [first, setFirst] = useState('')
  const onCode = async (digits: string) => {
    if (first === '') {
      setFirst(digits)
      return true
    }
    setFirst('')
    if (digits !== first) return false
    await telling(async () => {
      lockState.value = await untilAnswered(() => core.lock.setCode(digits))
      layers.close(layer)
    })
    return true
  }
  return (
    <LockPaper>
      <LayerName text={S.appLockSetPassword} />
      <PinPad
        heading={first === '' ? S.appLockSetPassword : S.appLockConfirmPassword}
        count={4}
        onCode={onCode}
        below={
          <IconButton label={S.close} onTap={() => NavigationHelper.pop()}>
            <SignOutIcon size={24} />
          </IconButton>
        }
      />
    </LockPaper>
  )
}
