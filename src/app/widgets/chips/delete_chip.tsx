/*
 * Draws a text label with a remove button beside it. The chip keeps no state, so it stays visible
 * until the parent answers `onDelete` by no longer rendering it.
 */
import { XIcon } from '@phosphor-icons/react/X'
import { S } from '#common/texts/s.ts'
import styles from './delete_chip.module.css'

interface Props {
  readonly text: string
  readonly onDelete: () => void
}

/** A small label with a button that removes it. */
export function DeleteChip({ text, onDelete }: Props) {
  return (
    <span className={styles.chip}>
      <span className={styles.text}>{text}</span>
      <button
        type="button"
        className={styles.delete}
        aria-label={`${S.remove} ${text}`}
        onClick={() => onDelete()}
      >
        <XIcon size={16} weight="bold" />
      </button>
    </span>
  )
}
