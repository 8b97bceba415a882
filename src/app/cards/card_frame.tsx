import type { ReactNode } from 'react'
import { HomeBg, useHomeBg } from '#app/theme/home_bg.ts'
import styles from './card_frame.module.css'
import { CardChoice } from './selection/card_choice.tsx'
import { useCardGestures } from './use_card_gestures.ts'
import { usePaperStyle } from './use_paper_style.ts'
import { Veil } from './veil.tsx'

interface Props {
  /** Paper of its own, or laid straight on the page. */
  readonly look?: 'paper' | 'bare'
  readonly className?: string | undefined
  readonly children: ReactNode
}

/** What every card in a list has around it: its paper, what a finger does, and the veil over a blurred entry. */
export function CardFrame({ look = 'paper', className = '', children }: Props) {
  const isOnPicture = HomeBg.hasBg(useHomeBg())
  return (
    <article
      className={`${styles.card} ${styles[look]} ${className}`}
      data-on-picture={isOnPicture}
      style={usePaperStyle()}
      {...useCardGestures()}
    >
      <Veil>{children}</Veil>
      <CardChoice />
    </article>
  )
}
