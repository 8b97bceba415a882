import { useRef } from 'react'
import { AppConfirmView } from '#app/widgets/buttons/app_circle_button.tsx'
import { enforceMaxLength } from '#app/widgets/fields/limit_text.ts'
import { onEnter } from '#app/widgets/fields/on_enter.ts'
import styles from './input_view.module.css'

interface Props {
  readonly hint: string
  /** Largest length of a text in graphemes: an emoji counts as one, whatever it consists of. */
  readonly maxLength: number
  /** Receives the trimmed text. Returns true to empty the field, or false so that the user can correct the text. */
  readonly onSubmit: (text: string) => boolean
}

/** A bar at the bottom of the screen for entering several texts one after another. */
export function InputView({ hint, maxLength, onSubmit }: Props) {
  const field = useRef<HTMLInputElement>(null)
  const submit = () => {
    // The user may tap the button before typing anything, in order to start typing.
    field.current?.focus()
    if (field.current && onSubmit(field.current.value.trim())) field.current.value = ''
  }
  return (
    <div className={styles.bar}>
      <input
        ref={field}
        className={styles.field}
        placeholder={hint}
        aria-label={hint}
        enterKeyHint="send"
        // biome-ignore lint/a11y/noAutofocus: the bar consists of this field
        autoFocus
        onInput={(event) => enforceMaxLength(event, maxLength)}
        onCompositionEnd={(event) => enforceMaxLength(event, maxLength)}
        onKeyDown={onEnter(submit)}
      />
      <AppConfirmView onTap={submit} />
    </div>
  )
}
