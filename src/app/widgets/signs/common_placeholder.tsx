import type { ReactNode } from 'react'
import styles from './common_placeholder.module.css'

/**
 * A drawing for a page that has nothing to show yet: 200 units wide and high, with the ink, the papers and the
 * accent of the theme.
 */
export function CommonPlaceholder({ children }: { readonly children: ReactNode }) {
  return (
    <div className={styles.space}>
      <svg className={styles.drawing} viewBox="0 0 200 200" fill="none" aria-hidden>
        {children}
      </svg>
    </div>
  )
}
