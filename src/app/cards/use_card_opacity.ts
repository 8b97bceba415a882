import type { CSSProperties } from 'react'
import { HomeBg, useHomeBg } from '#app/theme/home_bg.ts'

/** For whatever is a card: the picture behind the home page may shine through it. */
export function useCardOpacity(): CSSProperties | undefined {
  const alpha = HomeBg.diaryContainerBgAlpha(useHomeBg())
  return alpha < 1 ? { '--card-alpha': `${alpha * 100}%` } : undefined
}
