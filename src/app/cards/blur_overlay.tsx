import type { ReactNode } from 'react'
import styles from './blur_overlay.module.css'
import { useIsBlurred } from './use_is_blurred.ts'

/** Lies over all that a blurred entry tells on its card and around it. */
export function BlurOverlay({ children }: { readonly children: ReactNode }) {
  if (!useIsBlurred()) return children
  return (
    <div inert data-private className={styles.veiled}>
      {children}
    </div>
  )
}
