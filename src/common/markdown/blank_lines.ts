/**
 * Kinds of lines that Markdown distinguishes. Two neighbouring lines of the same kind need no empty line between them, except
 * media.
 */
export type LineKind = 'text' | 'heading' | 'list' | 'quote' | 'code' | 'divider' | 'media'

/**
 * Converts the number of empty lines between two lines of an entry to that in Markdown, and back. Between two lines of plain
 * text both numbers are the same. Everywhere else Markdown needs one more, or it would read the next line as part of a list or
 * quotation.
 */
export const blankLinesBetween = {
  write: (above: LineKind, below: LineKind, emptyLines: number): number => {
    if (above === 'text' && below === 'text') return emptyLines
    return emptyLines > 0 || above !== below || above === 'media' ? emptyLines + 1 : 0
  },

  read: (above: LineKind, below: LineKind, emptyLines: number): number =>
    above === 'text' && below === 'text' ? emptyLines : Math.max(0, emptyLines - 1),
}
