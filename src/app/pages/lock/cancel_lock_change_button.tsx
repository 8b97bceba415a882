import { SignOutIcon } from '@phosphor-icons/react/SignOut'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { S } from '#common/texts/s.ts'

/** Button that closes a page for changing the lock. Not every phone has a Back button. */
export function CancelLockChangeButton() {
  return (
    <IconButton label={S.close} onTap={() => NavigationHelper.pop()}>
      <SignOutIcon size={24} />
    </IconButton>
  )
}
