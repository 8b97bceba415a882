import { CheckIcon } from '@phosphor-icons/react/Check'
import { PaperPlaneRightIcon } from '@phosphor-icons/react/PaperPlaneRight'
import { type KeyboardEvent, useRef } from 'react'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import type { EditDialogProps } from '#app/navigation/dialogs.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { holdToLine } from '#app/widgets/fields/limit_text.ts'
import { S } from '#common/texts/s.ts'
import { useAskBeforeLoss } from './ask_before_loss.tsx'
import styles from './edit_dialog.module.css'

/** One field above the keyboard. It answers the text without the blanks around it. */
export function EditDialog({ text, hint, multiline = false, look = 'note', complain }: EditDialogProps) {
  const { titleId } = useLayer()
  const field = useRef<HTMLTextAreaElement>(null)
  const Icon = look === 'note' ? PaperPlaneRightIcon : CheckIcon
  const submit = () => {
    const answer = field.current?.value.trim() ?? ''
    const complaint = complain?.(answer)
    if (complaint) ToastHelper.showToast(complaint)
    else layers.pop(answer)
  }
  useAskBeforeLoss(() => field.current?.value !== text)

  const onKeyDown = (event: KeyboardEvent) => {
    // Enter also ends the choice of a Chinese word.
    if (multiline || event.key !== 'Enter' || event.nativeEvent.isComposing) return
    event.preventDefault()
    submit()
  }
  return (
    <div className={styles.row}>
      <textarea
        ref={field}
        id={titleId}
        className={multiline ? styles.tall : styles.field}
        rows={1}
        defaultValue={text}
        placeholder={hint}
        aria-label={hint}
        enterKeyHint={multiline ? 'enter' : 'done'}
        // biome-ignore lint/a11y/noAutofocus: the sheet consists of this field
        autoFocus
        onInput={multiline ? undefined : holdToLine}
        onCompositionEnd={multiline ? undefined : holdToLine}
        onKeyDown={onKeyDown}
      />
      <IconButton label={S.done} onTap={submit}>
        <Icon size={22} />
      </IconButton>
    </div>
  )
}
