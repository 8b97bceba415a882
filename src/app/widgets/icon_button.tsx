import type { ReactNode } from 'react'
import styles from './icon_button.module.css'

interface Props {
  /** What a screen reader says in place of the icon. */
  readonly label: string
  readonly onTap: () => void
  readonly children: ReactNode
}

/** An icon with room for a finger around it. */
export function IconButton({ label, onTap, children }: Props) {
  return (
    <button type="button" className={styles.button} aria-label={label} onClick={() => onTap()}>
      {children}
    </button>
  )
}
