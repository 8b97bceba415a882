import type { ReactNode } from 'react'
import styles from './pairing_digits_to_compare.module.css'

interface Props {
  /** Six digits for pairing two devices. Both devices show the same digits, unless an attacker intercepts the connection. */
  readonly digits: string
  readonly hint: string
  readonly children?: ReactNode
}

/** Scrolls to the pairing digits, because on a small phone they appear below the edge of the screen. */
const scrollIntoView = (element: HTMLElement | null) => element?.scrollIntoView({ block: 'nearest' })

export function PairingDigitsToCompare({ digits, hint, children }: Props) {
  return (
    <div ref={scrollIntoView} className={styles.comparison}>
      <p className={styles.digits}>{`${digits.slice(0, 3)} ${digits.slice(3)}`}</p>
      <p className={styles.hint}>{hint}</p>
      {children}
    </div>
  )
}
