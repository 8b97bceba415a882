const characters = new Intl.Segmenter()

export const StringExt = {
  /** Lets a long text wrap anywhere, but never inside an emoji. */
  joinChar: (text: string): string =>
    Array.from(characters.segment(text), ({ segment }) => segment).join('\u200b'),

  /** So many characters from the start, and a sign where more follow. */
  shortened(text: string, most: number): string {
    const first = Array.from(characters.segment(text), ({ segment }) => segment)
    return first.length > most ? `${first.slice(0, most).join('')}…` : text
  },
}
