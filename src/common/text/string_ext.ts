import { graphemesOf } from './graphemes_of.ts'

export const StringExt = {
  /** Lets a long text wrap anywhere, but never inside an emoji. */
  joinChar: (text: string): string => graphemesOf(text).join('\u200b'),

  /** Returns at most `maxCharacters` characters of a text, with "…" if it was longer. */
  shortened(text: string, maxCharacters: number): string {
    const characters = graphemesOf(text)
    return characters.length > maxCharacters ? `${characters.slice(0, maxCharacters).join('')}…` : text
  },
}
