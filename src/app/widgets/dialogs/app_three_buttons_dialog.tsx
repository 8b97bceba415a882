import { layers } from '#app/layers/layers.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { S } from '#common/texts/s.ts'
import { DialogButtons, DialogFrame } from './dialog_frame.tsx'

/** The button with which a dialog of three was closed. */
export type AppDialogClickAction = 'cancel' | 'confirm' | 'warn'

export interface AppThreeButtonsDialogProps {
  readonly title: string
  readonly content: string
  readonly confirm: string
  readonly warn: string
  readonly cancel?: string
  readonly onConfirm: () => void
  readonly onWarn: () => void
  readonly onCancel?: () => void
}

/** Two buttons, and a third way as a quiet link below them. */
export function AppThreeButtonsDialog(dialog: AppThreeButtonsDialogProps) {
  const { title, content, confirm, warn, cancel, onConfirm, onWarn, onCancel } = dialog
  const answer = (action: AppDialogClickAction, callback?: () => void) => () => {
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
