import type { ReactNode } from 'react'
import styles from './app_section.module.css'

interface Props {
  /** Says what the rows have in common. */
  readonly header?: string
  readonly children: ReactNode
}

/** Rows that belong together, on one piece of paper. */
export function AppSection({ header, children }: Props) {
  return (
    <section className={styles.section}>
      {header !== undefined && <h2 className={styles.header}>{header}</h2>}
      <div className={styles.rows}>{children}</div>
    </section>
  )
}
