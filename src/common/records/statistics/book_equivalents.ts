import { S } from '#common/texts/s.ts'

/** From the shortest on, with their lengths. */
const books = [
  ['bookPrince', 37_000],
  ['bookPeking', 83_000],
  ['bookLive', 131_000],
  ['bookBody', 220_000],
  ['bookFortress', 240_000],
  ['bookDeer', 460_000],
  ['bookWorld', 990_000],
  ['bookDon', 1_610_000],
] as const

/**
 * How many books somebody's words would fill, a line for each book that they nearly fill. The shortest one counts from a
 * quarter on; for less there is nothing to say.
 */
export function bookEquivalents(wordCount: number): string {
  if (wordCount < 5000) return ''
  return books
    .filter(([, words], index) => wordCount / words >= (index === 0 ? 0.25 : 0.8))
    .map(([key, words]) => `${S.timesBook((wordCount / words).toFixed(1), S[key])}\n`)
    .join('')
}
