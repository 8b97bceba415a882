import type { ReactNode } from 'react'
import { useCard } from '#app/state/entries/card_context.ts'
import { HomeBg, useHomeBg } from '#app/theme/home_bg.ts'
import styles from './timeline_label.module.css'

/** What stands beside a node of the axis, on no card: over the home page's picture it brings paper of its own. */
export function TimelineLabel({ children }: { readonly children: ReactNode }) {
  // The five years and the samples of a theme lie there, too.
  const isOfHome = ['home', 'other'].includes(useCard().diariesType)
  const hasPicture = HomeBg.hasBg(useHomeBg())
  return isOfHome && hasPicture ? <span className={styles.paper}>{children}</span> : children
}
