/** What Markdown tells apart by itself. Two neighbours of a kind can stand close together, a picture never can. */
export type LineKind = 'text' | 'heading' | 'list' | 'quote' | 'code' | 'divider' | 'media'

/**
 * Between plain lines an empty line is the writer's own. Around everything else the first one belongs to Markdown, which
 * would take the next line for a part of the list or the quotation.
 */
export const blankLinesBetween = {
  write: (above: LineKind, below: LineKind, own: number): number => {
    if (above === 'text' && below === 'text') return own
    return own > 0 || above !== below || above === 'media' ? own + 1 : 0
  },

  read: (above: LineKind, below: LineKind, found: number): number =>
    above === 'text' && below === 'text' ? found : Math.max(0, found - 1),
}
