import { SignOutIcon } from '@phosphor-icons/react/SignOut'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { S } from '#common/texts/s.ts'

/** For whoever changes their mind about the lock: not every phone has a key for it. */
export function CancelLockButton() {
  return (
    <IconButton label={S.close} onTap={() => NavigationHelper.pop()}>
      <SignOutIcon size={24} />
    </IconButton>
  )
}
