/*
 * Closes itself with the result 'cancel', 'confirm' or 'warn', depending on the button, and then
 * calls the callback that belongs to it.
 */
import { layers } from '#app/layers/layers.ts'
import type { AppDialogClickAction, AppThreeButtonsDialogProps } from '#app/navigation/dialogs.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { S } from '#common/texts/s.ts'
import { DialogButtons, DialogFrame } from './dialog_frame.tsx'

/** A dialog with two buttons, and a third option as a link below them. */
export function AppThreeButtonsDialog(dialog: AppThreeButtonsDialogProps) {
  const { title, content, confirm, warn, cancel, onConfirm, onWarn, onCancel } = dialog
  // Called while rendering, once per button. It only builds the tap handler, so nothing closes
  // until the user taps.
  const answer = (action: AppDialogClickAction, callback?: () => void) => () => {
    // Must come before the callback: a dialog that the callback opens would otherwise be on top
    // when `pop` runs.
    layers.pop(action)
    callback?.()
  }
  return (
    <DialogFrame title={title} content={content}>
      <DialogButtons>
        <AppButton look="secondary" text={cancel ?? S.cancel} onTap={answer('cancel', onCancel)} />
        <AppButton text={confirm} onTap={answer('confirm', onConfirm)} />
      </DialogButtons>
      <AppButton look="link" text={warn} onTap={answer('warn', onWarn)} />
    </DialogFrame>
  )
}
