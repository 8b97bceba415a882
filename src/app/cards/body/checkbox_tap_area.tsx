import type { BodyLine } from './body_lines.ts'
import styles from './checkbox_tap_area.module.css'

interface Props {
  readonly line: BodyLine
  readonly onTick: (line: BodyLine) => void
}

/** Invisible checkbox of a to-do item. It lies above the small visible one and is large enough for a finger. */
export function CheckboxTapArea({ line, onTick }: Props) {
  return (
    <input
      type="checkbox"
      className={styles.box}
      checked={line.format.list === 'checked'}
      aria-label={line.inserts.map(({ insert }) => (typeof insert === 'string' ? insert : '')).join('')}
      onChange={() => onTick(line)}
    />
  )
}
