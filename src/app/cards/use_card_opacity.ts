import type { CSSProperties } from 'react'
import { HomeBg, useHomeBg } from '#app/theme/home_bg.ts'

/** Returns a style with the opacity of a card. The home page's picture may be visible through the card. */
export function useCardOpacity(): CSSProperties | undefined {
  const alpha = HomeBg.diaryContainerBgAlpha(useHomeBg())
  return alpha < 1 ? { '--card-alpha': `${alpha * 100}%` } : undefined
}
