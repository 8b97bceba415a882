import { tryParseJson } from '#common/records/json_members.ts'

/**
 * No user text contains these characters. A lost disk sector reads as zeros, and a character that was cut in two becomes
 * U+FFFD.
 */
const lostBytes = /\\?[\0-\b\ufffd]+/g

const replacement = '\ufffd'

/**
 * Replaces each lost part of a text by one U+FFFD. If an entry's JSON breaks off there, it is closed, so that it can be parsed.
 */
export function replaceLostBytes(text: string): string {
  const marked = text.replace(lostBytes, replacement)
  if (marked === text) return text
  if (marked === replacement) return ''
  const closed = `${marked}\\n"}]`
  return tryParseJson(marked) === undefined && tryParseJson(closed) !== undefined ? closed : marked
}
