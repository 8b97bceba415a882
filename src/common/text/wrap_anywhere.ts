import { graphemesOf } from './graphemes_of.ts'

export const StringExt = {
  /** Lets a long text wrap anywhere, but never inside an emoji. */
  joinChar: (text: string): string => graphemesOf(text).join('\u200b'),
}
