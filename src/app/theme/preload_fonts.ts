import { currentLanguage } from '#common/texts/language.ts'
import { texts } from '#common/texts/texts.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

const ownFont = () => getComputedStyle(document.documentElement).getPropertyValue('--own-font')

/** The letters of today's date, which stands on the first page, are on their way while the diary still answers. */
export function preloadDateFont(): void {
  const today = TimeHelper.getUtcDate()
  const date = TimeHelper.formatMD(today) + TimeHelper.formatWeekday(today)
  document.fonts.load(`600 1em ${ownFont()}`, date).catch(() => {})
}

/**
 * The diary's letters come in many small files, each fetched when a page first shows one of its letters. A word may
 * come a moment late then, but never in other letters first. Those of the diary's own texts are fetched ahead, all at
 * once: each one that arrives lays out the page anew.
 */
export async function preloadTextFont(): Promise<void> {
  for (const face of document.fonts) face.display = 'block'
  // All that is written in Latin letters has one file, and the first page brings it.
  if (currentLanguage() === 'en') return
  // The first page knows what it needs when it is laid out, and comes first.
  await new Promise((isLaidOut) => requestAnimationFrame(() => setTimeout(isLaidOut)))
  await document.fonts.ready
  const letters = new Set(Object.values(texts).flatMap((text) => [...text[currentLanguage()]]))
  // What can't be fetched now is asked for again where it is needed.
  for (const weight of [450, 650]) {
    document.fonts.load(`${weight} 1em ${ownFont()}`, [...letters].join('')).catch(() => {})
  }
}
