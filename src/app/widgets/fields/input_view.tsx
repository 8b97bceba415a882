import { useRef } from 'react'
import { AppConfirmView } from '#app/widgets/buttons/app_circle_button.tsx'
import styles from './input_view.module.css'
import { enforceMaxLength } from './limit_text.ts'
import { onEnter } from './on_enter.ts'

interface Props {
  readonly hint: string
  /** In characters as people count them. */
  readonly maxLength: number
  /** Takes the text without the blanks around it. True empties the field, false leaves the text to be mended. */
  readonly onSubmit: (text: string) => boolean
}

/** A bar at the lower edge in which one thing after the other is typed. */
export function InputView({ hint, maxLength, onSubmit }: Props) {
  const field = useRef<HTMLInputElement>(null)
  const submit = () => {
    // A tap with nothing typed yet means to begin.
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
