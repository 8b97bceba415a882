import type { ReactNode } from 'react'
import styles from './step_scaffold.module.css'

interface Props {
  readonly title: string
  readonly subtitle: string
  /** What doesn't fit can be reached by scrolling; left out, the content fills the room that there is. */
  readonly scrolls?: boolean
  readonly children: ReactNode
}

/** What all steps have in common. */
export function StepScaffold({ title, subtitle, scrolls = false, children }: Props) {
  return (
    <section className={styles.step} data-scrolls-away={scrolls}>
      <h2 className={styles.title}>{title}</h2>
      <p className={styles.subtitle}>{subtitle}</p>
      <div className={styles.body}>{children}</div>
    </section>
  )
}
