const characters = new Intl.Segmenter()

/** Splits a text into characters as people count them: an emoji of a family is one. */
export const graphemesOf = (text: string): string[] =>
  Array.from(characters.segment(text), ({ segment }) => segment)
