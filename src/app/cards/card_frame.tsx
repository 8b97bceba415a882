import type { ReactNode } from 'react'
import { HomeBg, useHomeBg } from '#app/theme/home_bg.ts'
import { BlurOverlay } from './blur_overlay.tsx'
import styles from './card_frame.module.css'
import { CardSelectionOverlay } from './selection/card_selection_overlay.tsx'
import { useCardGestures } from './use_card_gestures.ts'
import { useCardOpacity } from './use_card_opacity.ts'

interface Props {
  /** `paper`: the card has a background of its own. `bare`: its content lies directly on the page. */
  readonly look?: 'paper' | 'bare'
  readonly className?: string | undefined
  readonly children: ReactNode
}

/** Frame of every card in a list: its background, its gestures, and the blur of a blurred entry. */
export function CardFrame({ look = 'paper', className = '', children }: Props) {
  const isOnPicture = HomeBg.hasBg(useHomeBg())
  return (
    <article
      className={`${styles.card} ${styles[look]} ${className}`}
      data-on-picture={isOnPicture}
      style={useCardOpacity()}
      {...useCardGestures()}
    >
      <BlurOverlay>{children}</BlurOverlay>
      <CardSelectionOverlay />
    </article>
  )
}
