import type { ReactNode } from 'react'
import styles from './titled_step.module.css'

interface Props {
  readonly title: string
  readonly subtitle: string
  /** Whether the step scrolls if its content is long. Otherwise the content fills the available height. */
  readonly scrolls?: boolean
  readonly children: ReactNode
}

/** Layout shared by all onboarding steps. */
export function TitledStep({ title, subtitle, scrolls = false, children }: Props) {
  return (
    <section className={styles.step} data-scrolls-away={scrolls}>
      <h2 className={styles.title}>{title}</h2>
      <p className={styles.subtitle}>{subtitle}</p>
      <div className={styles.body}>{children}</div>
    </section>
  )
}
