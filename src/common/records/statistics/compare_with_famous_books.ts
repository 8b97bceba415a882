import { S } from '#common/texts/s.ts'

/** Well-known books with their numbers of words, the shortest first. */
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
 * Returns how many times a number of words would fill well-known books, with a line for each book. A book is left out if less
 * than 80 % of it would be filled, the shortest if less than 25 %.
 */
export function compareWithFamousBooks(wordCount: number): string {
  return books
    .filter(([, words], index) => wordCount / words >= (index === 0 ? 0.25 : 0.8))
    .map(([key, words]) => `${S.timesBook((wordCount / words).toFixed(1), S[key])}\n`)
    .join('')
}
