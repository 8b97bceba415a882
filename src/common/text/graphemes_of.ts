const characters = new Intl.Segmenter()

/** A text in characters as people count them: a family of emoji is one. */
export const graphemesOf = (text: string): string[] =>
  Array.from(characters.segment(text), ({ segment }) => segment)
