import { allTexts } from '#common/texts/all_texts.ts'
import { currentLanguage } from '#common/texts/language.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

const ownFont = () => getComputedStyle(document.documentElement).getPropertyValue('--own-font')

/**
 * Starts to load the font files for today's date, which the home page shows, while the page is still connecting to the core.
 */
export function preloadAppFontForDate(): void {
  const today = TimeHelper.getUtcDate()
  const date = TimeHelper.formatMD(today) + TimeHelper.formatWeekday(today)
  document.fonts.load(`600 1em ${ownFont()}`, date).catch(() => {})
}

/**
 * Loads the font files for the app's own texts in advance and all at once, because each file that arrives causes a new layout
 * of the page. The browser loads the other font files when the page first shows one of their characters. Such text may appear a
 * moment later, but never in another font first.
 */
export async function preloadAppFontForUiTexts(): Promise<void> {
  for (const face of document.fonts) face.display = 'block'
  // One font file contains all Latin characters, and the home page loads it anyway.
  if (currentLanguage() === 'en') return
  // The browser knows after the first layout which font files the home page needs. They must be loaded first.
  await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
  await document.fonts.ready
  const characters = new Set(Object.values(allTexts).flatMap((text) => [...text[currentLanguage()]]))
  // If a font file can't be loaded now, the browser requests it again when the page needs it.
  for (const weight of [450, 650]) {
    document.fonts.load(`${weight} 1em ${ownFont()}`, [...characters].join('')).catch(() => {})
  }
}
