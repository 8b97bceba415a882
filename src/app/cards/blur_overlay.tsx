import type { ReactNode } from 'react'
import styles from './blur_overlay.module.css'
import { useIsBlurred } from './use_is_blurred.ts'

/** Blurs the content of a blurred entry, on its card and around it. */
export function BlurOverlay({ children }: { readonly children: ReactNode }) {
  if (!useIsBlurred()) return children
  return (
    <div inert data-private className={styles.blurred}>
      {children}
    </div>
  )
}
