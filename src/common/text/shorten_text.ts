import { graphemesOf } from './graphemes_of.ts'

/** Returns at most `maxCharacters` characters of a text, with "…" if it was longer. */
export function shortenText(text: string, maxCharacters: number): string {
  const characters = graphemesOf(text)
  return characters.length > maxCharacters ? `${characters.slice(0, maxCharacters).join('')}…` : text
}
