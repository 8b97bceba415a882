/*
 * Renders a text area that takes the focus at once, with a submit button beside it. The field is
 * uncontrolled: `text` is only its initial value, and the owner reads the current text through
 * `ref` when `onSubmit` runs. On a single line, Enter submits too; with `multiline`, Enter keeps
 * its normal effect and only the button submits.
 */
import { CheckIcon } from '@phosphor-icons/react/Check'
import { PaperPlaneRightIcon } from '@phosphor-icons/react/PaperPlaneRight'
import type { RefObject } from 'react'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import type { EditDialogProps } from '#app/navigation/dialogs.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { enforceSingleLine } from '#app/widgets/fields/limit_text.ts'
import { onEnter } from '#app/widgets/fields/on_enter.ts'
import { S } from '#common/texts/s.ts'
import styles from './submit_field.module.css'

/**
 * `validate` is left out because the owner checks the text in its `onSubmit`, as `EditDialog`
 * does.
 */
interface Props extends Omit<EditDialogProps, 'validate'> {
  readonly ref: RefObject<HTMLTextAreaElement | null>
  readonly onInput?: (text: string) => void
  readonly onSubmit: () => void
}

/** The text field of a sheet above the phone's keyboard, with a button that submits the text. */
export function SubmitField({ ref, text, hint, multiline = false, look = 'note', onInput, onSubmit }: Props) {
  const Icon = look === 'note' ? PaperPlaneRightIcon : CheckIcon
  const submit = onEnter((event) => {
    // Without this, Enter would also insert a line break into the text area.
    event.preventDefault()
    onSubmit()
  })
  return (
    <div className={styles.row}>
      <ScreenReaderTitle text={hint} />
      <textarea
        ref={ref}
        className={multiline ? styles.multiline : styles.field}
        rows={1}
        defaultValue={text}
        placeholder={hint}
        aria-label={hint}
        enterKeyHint={multiline ? 'enter' : 'done'}
        // biome-ignore lint/a11y/noAutofocus: the sheet consists of this field
        autoFocus
        onInput={(event) => {
          // Runs before `onInput`, so that a pasted "a", line break, "b" is reported as "a b".
          if (!multiline) enforceSingleLine(event)
          onInput?.(event.currentTarget.value)
        }}
        onCompositionEnd={multiline ? undefined : enforceSingleLine}
        onKeyDown={multiline ? undefined : submit}
      />
      <IconButton label={S.done} onTap={onSubmit}>
        <Icon size={22} />
      </IconButton>
    </div>
  )
}
