import type { CSSProperties } from 'react'
import { HomeBgEx, useHomeBg } from '#app/theme/home_bg.ts'

/** For whatever is a card: the picture behind the home page may shine through it. */
export function usePaperStyle(): CSSProperties | undefined {
  const alpha = HomeBgEx.diaryContainerBgAlpha(useHomeBg())
  return alpha < 1 ? { '--card-alpha': `${alpha * 100}%` } : undefined
}
