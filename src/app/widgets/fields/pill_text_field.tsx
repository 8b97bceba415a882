import { MagnifyingGlassIcon } from '@phosphor-icons/react/MagnifyingGlass'
import { XIcon } from '@phosphor-icons/react/X'
import type { ComponentProps } from 'react'
import { S } from '#common/texts/s.ts'
import styles from './pill_text_field.module.css'

interface Props extends Omit<ComponentProps<'input'>, 'placeholder' | 'aria-label'> {
  readonly hint: string
  readonly hasGlass?: boolean
  /** Whether the field is in the bar at the top of a page. It is lower then. */
  readonly isInBar?: boolean
  /**
   * Called by the button that clears the text field. Without this function there is no button, so leave it out while the field
   * is empty.
   */
  readonly onClear?: (() => void) | undefined
  readonly clearLabel?: string
}

/** A rounded text field with a single line, mostly for searching. */
export function PillTextField({
  hint,
  hasGlass = false,
  isInBar = false,
  onClear,
  clearLabel = S.clear,
  className = '',
  ...input
}: Props) {
  return (
    <label className={`${styles.pill} ${isInBar ? styles.isInBar : ''} ${className}`}>
      {hasGlass && <MagnifyingGlassIcon size={18} weight="bold" />}
      <input placeholder={hint} aria-label={hint} {...input} />
      {onClear && (
        <button type="button" aria-label={clearLabel} onClick={onClear}>
          <XIcon size={18} weight="bold" />
        </button>
      )}
    </label>
  )
}
