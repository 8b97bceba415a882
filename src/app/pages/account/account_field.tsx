import { XCircleIcon } from '@phosphor-icons/react/XCircle'
import { type ComponentProps, useId, useRef } from 'react'
import { S } from '#common/texts/s.ts'
import styles from './account_field.module.css'

interface Props extends Pick<ComponentProps<'input'>, 'autoComplete' | 'inputMode' | 'type'> {
  readonly label: string
  readonly hint?: string
  readonly value: string
  /** What is wrong with it. */
  readonly complaint?: string | undefined
  readonly onChange: (text: string) => void
}

/** One line of a form. What is wrong stands beside its name, so that nothing moves. */
export function AccountField({ label, hint = label, value, complaint, onChange, ...kind }: Props) {
  const field = useRef<HTMLInputElement>(null)
  const [id, complaintId] = [useId(), useId()]
  const clear = () => {
    onChange('')
    field.current?.focus()
  }
  return (
    <div className={styles.field} data-wrong={complaint !== undefined}>
      <label htmlFor={id}>{label}</label>
      <span id={complaintId} className={styles.complaint} role="alert">
        {complaint}
      </span>
      <div className={styles.paper}>
        <input
          ref={field}
          id={id}
          value={value}
          placeholder={hint}
          aria-invalid={complaint !== undefined}
          aria-describedby={complaintId}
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
