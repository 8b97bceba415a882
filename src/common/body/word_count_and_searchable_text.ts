import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { parseInserts } from './body_inserts.ts'

/** Fields of a link card that a search looks through, because the user sees their text. */
const linkTextFields = ['title', 'description', 'album', 'lyrics', 'url']

/**
 * Returns the number of characters in an entry's body, counted as in the editor. Line breaks count too, except the last one, and
 * each embed counts as one character.
 */
export function wordCountOf(body: string): number {
  const operations = parseInserts(body)
  if (!operations || operations.length === 0) return 0
  return operations.reduce((sum, { insert }) => sum + (typeof insert === 'string' ? insert.length : 1), -1)
}

/**
 * Returns the text in which a search looks for words: what the user wrote, and the texts of link cards and dividers. A body that
 * can't be parsed is returned unchanged.
 */
export function searchableTextOf(body: string): string {
  const operations = parseInserts(body)
  return operations
    ? operations.map(({ insert }) => (typeof insert === 'string' ? insert : embedText(insert))).join('')
    : body
}

function embedText(embed: Readonly<Record<string, unknown>>): string {
  const { divider } = embed
  if (typeof divider === 'string') return /^-+$/.test(divider) ? '\n' : `\n${divider}\n`
  const data = embed['super-link']
  const link = typeof data === 'string' ? tryParseJson(data) : undefined
  return isJsonObject(link) ? linkTextFields.map((key) => link[key] ?? '').join('\n') : '\n'
}
