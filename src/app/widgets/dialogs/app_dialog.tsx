import { haptics } from '#app/layers/haptics.ts'
import { layers } from '#app/layers/layers.ts'
import type { AppDialogProps } from '#app/navigation/dialogs.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { S } from '#common/texts/s.ts'
import { DialogButtons, DialogFrame } from './dialog_frame.tsx'

/** Asks for a yes or a no. It closes first and calls back then, so that an answer may open the next dialog. */
export function AppDialog({ isLoss, title, content, confirm, cancel, onConfirm, onCancel }: AppDialogProps) {
  const agree = () => {
    layers.pop(true)
    onConfirm?.()
  }
  const refuse = async () => {
    haptics.selectionClick()
    await layers.maybePop(false)
    onCancel?.()
  }
  return (
    <DialogFrame title={title} content={content}>
      <DialogButtons>
        <AppButton look="secondary" text={cancel ?? S.cancel} onTap={refuse} />
        <AppButton look={isLoss ? 'danger' : 'primary'} text={confirm ?? S.confirm} onTap={agree} />
      </DialogButtons>
    </DialogFrame>
  )
}
