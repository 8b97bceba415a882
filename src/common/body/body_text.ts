import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { parseInserts } from './body_inserts.ts'

/** Fields of a link card that contain text which the user sees. */
const linkTextFields = ['title', 'description', 'album', 'lyrics', 'url']

/** Word count and searchable text of an entry's stored body. */
export const BodyText = {
  /** Counts characters as the editor does: line breaks too, and each embed as one. The last line break doesn't count. */
  wordCount(body: string): number {
    const operations = parseInserts(body)
    if (!operations || operations.length === 0) return 0
    return operations.reduce((sum, { insert }) => sum + (typeof insert === 'string' ? insert.length : 1), -1)
  },

  /** Returns the text that the user wrote or sees, for the search. A body that can't be parsed is returned as it is. */
  writtenText(body: string): string {
    const operations = parseInserts(body)
    return operations
      ? operations.map(({ insert }) => (typeof insert === 'string' ? insert : embedText(insert))).join('')
      : body
  },
}

function embedText(embed: Readonly<Record<string, unknown>>): string {
  const { divider } = embed
  if (typeof divider === 'string') return /^-+$/.test(divider) ? '\n' : `\n${divider}\n`
  const data = embed['super-link']
  const link = typeof data === 'string' ? tryParseJson(data) : undefined
  return isJsonObject(link) ? linkTextFields.map((key) => link[key] ?? '').join('\n') : '\n'
}
