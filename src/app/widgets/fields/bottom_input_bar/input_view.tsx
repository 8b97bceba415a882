import { useRef } from 'react'
import { AppConfirmView } from '#app/widgets/buttons/app_circle_button.tsx'
import { enforceMaxLength } from '#app/widgets/fields/limit_text.ts'
import { onEnter } from '#app/widgets/fields/on_enter.ts'
import styles from './input_view.module.css'

interface Props {
  readonly hint: string
  /** Largest length of the text in visible characters: an emoji counts as one, even if it consists of several code points. */
  readonly maxLength: number
  /**
   * Called with the text that the user has entered, without spaces at the ends. Returns true to empty the field, or false so
   * that the user can correct the text.
   */
  readonly onSubmit: (text: string) => boolean
}

/** A bar with a text field at the bottom of the screen, in which the user enters several texts one after another. */
export function InputView({ hint, maxLength, onSubmit }: Props) {
  const field = useRef<HTMLInputElement>(null)
  const submit = () => {
    // Puts the focus into the text field: the user may tap the button before typing anything, in order to start typing.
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
