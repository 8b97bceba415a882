import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { insertsOf } from './insert.ts'

/** What a link card shows of the page, song or book behind it. */
const shownOfLink = ['title', 'description', 'album', 'lyrics', 'url']

/** What is counted in an entry's stored body, and searched. */
export const EntryBody = {
  /** As the editor counts: every letter and line break, an embed as one, without the break that ends the last line. */
  wordCount(body: string): number {
    const pieces = insertsOf(body)
    if (!pieces || pieces.length === 0) return 0
    return pieces.reduce((sum, { insert }) => sum + (typeof insert === 'string' ? insert.length : 1), -1)
  },

  /** The words that a person wrote or sees in it, for a search. A body that is damaged is searched as it is. */
  writtenText(body: string): string {
    const pieces = insertsOf(body)
    return pieces
      ? pieces.map(({ insert }) => (typeof insert === 'string' ? insert : embedText(insert))).join('')
      : body
  },
}

function embedText(embed: Readonly<Record<string, unknown>>): string {
  const { divider } = embed
  if (typeof divider === 'string') return /^-+$/.test(divider) ? '\n' : `\n${divider}\n`
  const data = embed['super-link']
  const link = typeof data === 'string' ? tryParseJson(data) : undefined
  return isJsonObject(link) ? shownOfLink.map((key) => link[key] ?? '').join('\n') : '\n'
}
