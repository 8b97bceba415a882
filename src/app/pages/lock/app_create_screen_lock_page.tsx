import { useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { lockState } from '#app/bridge/lock.ts'
import { untilAnswered } from '#app/bridge/until_answered.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { LayerName } from '#app/layers/layer_name.tsx'
import { layers } from '#app/layers/layers.ts'
import { telling } from '#app/layers/telling.ts'
import { S } from '#common/texts/s.ts'
import { LeaveButton } from './leave_button.tsx'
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
        below={<LeaveButton />}
      />
    </LockPaper>
  )
}
