/**
 * Kinds of lines that Markdown distinguishes. Two neighbours of the same kind need no empty line between them, except media.
 */
export type LineKind = 'text' | 'heading' | 'list' | 'quote' | 'code' | 'divider' | 'media'

/**
 * Converts between the empty lines of an entry and those of Markdown. Between two lines of text they are the same. Everywhere
 * else, the first empty line belongs to Markdown, which would otherwise read the next line as part of the list or quotation.
 */
export const blankLinesBetween = {
  write: (above: LineKind, below: LineKind, own: number): number => {
    if (above === 'text' && below === 'text') return own
    return own > 0 || above !== below || above === 'media' ? own + 1 : 0
  },

  read: (above: LineKind, below: LineKind, found: number): number =>
    above === 'text' && below === 'text' ? found : Math.max(0, found - 1),
}
