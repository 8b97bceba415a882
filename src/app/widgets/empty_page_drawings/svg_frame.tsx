import type { ReactNode } from 'react'
import styles from './svg_frame.module.css'

/** The frame of a drawing for an empty page. The drawing is 200 units wide and high and uses the colours of the theme. */
export function CommonPlaceholder({ children }: { readonly children: ReactNode }) {
  return (
    <div className={styles.space}>
      <svg className={styles.drawing} viewBox="0 0 200 200" fill="none" aria-hidden>
        {children}
      </svg>
    </div>
  )
}
