const characters = new Intl.Segmenter()

export const StringExt = {
  /** Lets a long text wrap anywhere, but never inside an emoji. */
  joinChar: (text: string): string =>
    Array.from(characters.segment(text), ({ segment }) => segment).join('\u200b'),
}
