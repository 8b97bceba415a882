import type { ReactNode } from 'react'
import { ignoresDoubleTap } from '#app/layers/double_taps.ts'
import styles from './send_button.module.css'

interface Props {
  readonly label: string
  readonly onTap: () => void
  readonly children: ReactNode
}

/** Button at the end of the bar below a text field. It sends or saves the text. */
export function SendButton({ label, onTap, children }: Props) {
  return (
    <button
      type="button"
      className={styles.button}
      aria-label={label}
      onClick={() => onTap()}
      {...ignoresDoubleTap}
    >
      {children}
    </button>
  )
}
