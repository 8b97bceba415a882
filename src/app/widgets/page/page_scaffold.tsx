import type { ReactNode } from 'react'
import styles from './page_scaffold.module.css'

interface Props {
  readonly appBar: ReactNode
  readonly children: ReactNode
}

/** A page: its bar stays, everything below it scrolls. */
export function PageScaffold({ appBar, children }: Props) {
  return (
    <div className={styles.page}>
      {appBar}
      <div className={styles.content}>{children}</div>
    </div>
  )
}
