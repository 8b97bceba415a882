/*
 * Draws a labelled input whose text belongs to the parent: typing and clearing both call onChange,
 * and the new text comes back as value. Further input properties pass straight through to the
 * element.
 */
import { XCircleIcon } from '@phosphor-icons/react/XCircle'
import { type ComponentProps, useId, useRef } from 'react'
import { S } from '#common/texts/s.ts'
import styles from './account_field.module.css'

interface Props extends Pick<ComponentProps<'input'>, 'autoComplete' | 'inputMode' | 'type'> {
  readonly label: string
  readonly hint?: string
  readonly value: string
  /**
   * Undefined means valid. An empty string would still mark the field as wrong, since the checks
   * compare with undefined.
   */
  readonly error?: string | undefined
  readonly onChange: (text: string) => void
}

/** Text field with a label. An error message stands beside the label, so that it doesn't move the fields below. */
export function AccountField({ label, hint = label, value, error, onChange, ...kind }: Props) {
  const field = useRef<HTMLInputElement>(null)
  const [id, errorId] = [useId(), useId()]
  // Focus moves back to the input because the clear button disappears once the value is empty and
  // would take the focus with it.
  const clear = () => {
    onChange('')
    field.current?.focus()
  }
  return (
    <div className={styles.field} data-wrong={error !== undefined}>
      <label htmlFor={id}>{label}</label>
      <span id={errorId} className={styles.error} role="alert">
        {error}
      </span>
      <div className={styles.paper}>
        <input
          ref={field}
          id={id}
          value={value}
          placeholder={hint}
          aria-invalid={error !== undefined}
          aria-describedby={errorId}
          autoCapitalize="off"
          autoCorrect="off"
          spellCheck={false}
          onChange={({ currentTarget }) => onChange(currentTarget.value)}
          {...kind}
        />
        {value !== '' && (
          <button type="button" aria-label={`${S.clear}: ${label}`} onClick={clear}>
            <XCircleIcon size={20} weight="fill" />
          </button>
        )}
      </div>
    </div>
  )
}
