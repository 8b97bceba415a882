import { currentLanguage } from '#common/texts/language.ts'
import { texts } from '#common/texts/texts.ts'

/**
 * The diary's letters come in many small files, each fetched when a page first shows one of its letters. A word may
 * come a moment late then, but never in other letters first. Those of the diary's own texts are fetched ahead, all at
 * once: each one that arrives lays out the page anew.
 */
export async function fetchOwnLetters(): Promise<void> {
  for (const face of document.fonts) face.display = 'block'
  // The first page knows what it needs when it is laid out, and comes first.
  await new Promise((isLaidOut) => requestAnimationFrame(() => setTimeout(isLaidOut)))
  await document.fonts.ready
  const letters = new Set(Object.values(texts).flatMap((text) => [...text[currentLanguage()]]))
  const family = getComputedStyle(document.documentElement).getPropertyValue('--own-font')
  // What can't be fetched now is asked for again where it is needed.
  for (const weight of [450, 650]) {
    document.fonts.load(`${weight} 1em ${family}`, [...letters].join('')).catch(() => {})
  }
}
