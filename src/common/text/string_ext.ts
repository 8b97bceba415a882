import { graphemesOf } from './graphemes_of.ts'

export const StringExt = {
  /** Lets a long text wrap anywhere, but never inside an emoji. */
  joinChar: (text: string): string => graphemesOf(text).join('\u200b'),

  /** So many characters from the start, and a sign where more follow. */
  shortened(text: string, most: number): string {
    const first = graphemesOf(text)
    return first.length > most ? `${first.slice(0, most).join('')}…` : text
  },
}
