import { tryParseJson } from '#common/records/json_members.ts'

/**
 * Matches the characters that damage can leave in a text. A lost disk sector reads as zeros, a flipped bit can make any control
 * character, and a character that was cut in two becomes U+FFFD.
 */
// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what damage leaves
export const lostBytes = /\\?[\0-\b\v\f\x0e-\x1f\ufffd]+/g

const replacement = '\ufffd'

/**
 * Replaces each lost part of a text by one U+FFFD. If the JSON of an entry ends at a lost part, the JSON is closed, so that it
 * can be parsed.
 */
export function markLostText(text: string): string {
  const marked = text.replace(lostBytes, replacement)
  if (marked === text) return text
  if (marked === replacement) return ''
  const closed = `${marked}\\n"}]`
  return tryParseJson(marked) === undefined && tryParseJson(closed) !== undefined ? closed : marked
}
