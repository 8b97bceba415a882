import type { ReactNode } from 'react'
import styles from './app_loading.module.css'

interface Props {
  /** May be empty. */
  readonly msg: string
  /** What stands below the message. */
  readonly children?: ReactNode
}

/** What the loading cover shows in its middle. */
export function AppLoading({ msg, children }: Props) {
  return (
    <div className={styles.box}>
      <div className={styles.spinner} />
      {msg !== '' && <p className={styles.text}>{msg}</p>}
      {children}
    </div>
  )
}
