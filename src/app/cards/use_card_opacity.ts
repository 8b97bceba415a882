import type { CSSProperties } from 'react'
import { HomeBg, useHomeBg } from '#app/theme/home_bg.ts'

/** Returns the opacity of a card, through which the home page's picture may be visible. */
export function useCardOpacity(): CSSProperties | undefined {
  const alpha = HomeBg.diaryContainerBgAlpha(useHomeBg())
  return alpha < 1 ? { '--card-alpha': `${alpha * 100}%` } : undefined
}
