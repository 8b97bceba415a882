import type { ReactNode } from 'react'
import styles from './spinner_with_message.module.css'

interface Props {
  /** Message below the loading spinner. May be empty. */
  readonly msg: string
  /** Content below the message of the loading spinner, for example a button to cancel. */
  readonly children?: ReactNode
}

/** The content of the loading overlay: a spinner and a message. */
export function AppLoading({ msg, children }: Props) {
  return (
    <div className={styles.box}>
      <div className={styles.spinner} />
      {msg !== '' && <p className={styles.text}>{msg}</p>}
      {children}
    </div>
  )
}
