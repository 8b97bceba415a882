import type { Answer } from './answer.ts'

/**
 * Every page, sheet and panel that opens by its name: what it is asked with, and what it answers. `root/pages.tsx` says
 * for each name what is drawn.
 */
export interface Pages {
  goGallery(): Answer
  goLocale(): Answer
  /** To where the app is rated, outside of the diary. */
  goReview(): void
  goSettings(): Answer
  goThemeSettings(): Answer
  pickColor(color: number): Answer<number>
  pickTagColor(color: number): Answer<number>
}
