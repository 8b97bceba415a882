import type { CSSProperties } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { appHomeBgProvider, HomeBgEx } from '#app/theme/home_bg.ts'

/** For whatever is a card: the picture behind the home page may shine through it. */
export function usePaperStyle(): CSSProperties | undefined {
  const alpha = useWatch(appHomeBgProvider, HomeBgEx.diaryContainerBgAlpha)
  return alpha < 1 ? { '--card-alpha': `${alpha * 100}%` } : undefined
}
