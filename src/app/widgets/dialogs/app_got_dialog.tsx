import { layers } from '#app/layers/layers.ts'
import type { AppGotDialogProps } from '#app/navigation/dialogs.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { S } from '#common/texts/s.ts'
import { DialogButtons, DialogFrame } from './dialog_frame.tsx'

/** A dialog with a message and a single button. Its result is false, because there is nothing to choose. */
export function AppGotDialog({ title, content, confirm, onConfirm }: AppGotDialogProps) {
  const close = () => {
    layers.pop(false)
    onConfirm?.()
  }
  return (
    <DialogFrame title={title} content={content}>
      <DialogButtons>
        <AppButton text={confirm ?? S.gotIt} onTap={close} />
      </DialogButtons>
    </DialogFrame>
  )
}
