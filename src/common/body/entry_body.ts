import { isJsonObject, parsed } from '#common/records/json_members.ts'

/** What a link card shows of the page, song or book behind it. */
const shownOfLink = ['title', 'description', 'album', 'lyrics', 'url']

/** Reads the stored bodies of entries without an editor: delta operations as JSON, or the empty text. */
export const EntryBody = {
  /** As the editor counts: every letter and line break, an embed as one, without the break that ends the last line. */
  wordCount(body: string): number {
    const pieces = piecesOf(body)
    if (!pieces || pieces.length === 0) return 0
    return pieces.reduce<number>((sum, piece) => sum + (typeof piece === 'string' ? piece.length : 1), -1)
  },

  /** The words that a person wrote or sees in it, for a search. A body that is damaged is searched as it is. */
  writtenText(body: string): string {
    const pieces = piecesOf(body)
    return pieces
      ? pieces.map((piece) => (typeof piece === 'string' ? piece : linkText(piece))).join('')
      : body
  },
}

/** The texts and embeds in their order, or nothing when it is no readable body. */
function piecesOf(body: string): unknown[] | undefined {
  if (body.trim() === '') return []
  const operations = parsed(body)
  if (!Array.isArray(operations) || !operations.every(isInsert)) return undefined
  return operations.map(({ insert }) => insert)
}

function isInsert(operation: unknown): operation is { readonly insert: unknown } {
  return isJsonObject(operation) && 'insert' in operation
}

function linkText(embed: unknown): string {
  const data = isJsonObject(embed) ? embed['super-link'] : undefined
  const link = typeof data === 'string' ? parsed(data) : undefined
  return isJsonObject(link) ? shownOfLink.map((key) => link[key] ?? '').join('\n') : '\n'
}
