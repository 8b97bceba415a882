import type { ReactNode } from 'react'
import { useCard } from '#app/state/entries/card_context.ts'
import { HomeBg, useHomeBg } from '#app/theme/home_bg.ts'
import styles from './timeline_label.module.css'

/**
 * Text beside a node of the timeline, outside of the cards. On the home page's background picture, the text has a background of
 * its own.
 */
export function TimelineLabel({ children }: { readonly children: ReactNode }) {
  // The home page's background picture is also behind cards of the type `other`: the samples of a theme and the list that
  // compares five years.
  const isOnHomePicture = ['home', 'other'].includes(useCard().diariesType)
  const hasPicture = HomeBg.hasBg(useHomeBg())
  return isOnHomePicture && hasPicture ? <span className={styles.background}>{children}</span> : children
}
