const characters = new Intl.Segmenter()

/**
 * Splits a text into characters as people count them: the emoji of a family is one character, although it consists of several
 * code points.
 */
export const graphemesOf = (text: string): string[] =>
  Array.from(characters.segment(text), ({ segment }) => segment)
