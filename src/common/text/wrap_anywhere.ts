import { graphemesOf } from './graphemes_of.ts'

export const StringExt = {
  /** Adds invisible break points to a long text, so that it can wrap between any two characters, but never inside an emoji. */
  joinChar: (text: string): string => graphemesOf(text).join('\u200b'),
}
