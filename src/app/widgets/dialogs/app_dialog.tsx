import { haptics } from '#app/layers/haptics.ts'
import { layers } from '#app/layers/layers.ts'
import type { AppDialogProps } from '#app/navigation/dialogs.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { S } from '#common/texts/s.ts'
import { DialogButtons, DialogFrame } from './dialog_frame.tsx'

/**
 * A dialog that asks the user to confirm something. It closes before it calls `onConfirm` or `onCancel`, so that these
 * functions can open the next dialog.
 */
export function AppDialog({
  isDestructive,
  title,
  content,
  confirm,
  cancel,
  onConfirm,
  onCancel,
}: AppDialogProps) {
  const accept = () => {
    layers.pop(true)
    onConfirm?.()
  }
  const decline = async () => {
    haptics.selectionClick()
    await layers.maybePop(false)
    onCancel?.()
  }
  return (
    <DialogFrame title={title} content={content}>
      <DialogButtons>
        <AppButton look="secondary" text={cancel ?? S.cancel} onTap={decline} />
        <AppButton look={isDestructive ? 'danger' : 'primary'} text={confirm ?? S.confirm} onTap={accept} />
      </DialogButtons>
    </DialogFrame>
  )
}
