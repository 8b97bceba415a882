import type { ReactNode } from 'react'
import { useIsVeiled } from './use_is_veiled.ts'
import styles from './veil.module.css'

/** Lies over all that a blurred entry tells on its card and around it. */
export function Veil({ children }: { readonly children: ReactNode }) {
  if (!useIsVeiled()) return children
  return (
    <div inert data-private className={styles.veiled}>
      {children}
    </div>
  )
}
