/**
 * Kinds of lines that Markdown distinguishes. Two neighbours of the same kind need no empty line between them, except media.
 */
export type LineKind = 'text' | 'heading' | 'list' | 'quote' | 'code' | 'divider' | 'media'

/**
 * Converts between the empty lines of an entry and those of Markdown. Between two lines of text they are the same. Everywhere
 * else, the first empty line belongs to Markdown, which would otherwise read the next line as part of the list or quotation.
 */
export const blankLinesBetween = {
  write: (above: LineKind, below: LineKind, emptyLines: number): number => {
    if (above === 'text' && below === 'text') return emptyLines
    return emptyLines > 0 || above !== below || above === 'media' ? emptyLines + 1 : 0
  },

  read: (above: LineKind, below: LineKind, emptyLines: number): number =>
    above === 'text' && below === 'text' ? emptyLines : Math.max(0, emptyLines - 1),
}
