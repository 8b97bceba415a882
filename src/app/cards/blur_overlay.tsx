import type { ReactNode } from 'react'
import styles from './blur_overlay.module.css'
import { useIsBlurred } from './use_is_blurred.ts'

/**
 * Blurs its children if the card's entry is blurred. It is also used outside of the card, for the time and the comments on a
 * timeline.
 */
export function BlurOverlay({ children }: { readonly children: ReactNode }) {
  if (!useIsBlurred()) return children
  return (
    <div inert data-private className={styles.blurred}>
      {children}
    </div>
  )
}
