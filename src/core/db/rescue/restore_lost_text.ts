import { lostBytes } from './mark_lost_text.ts'

/**
 * Number of characters before and after a lost part of a text. They are searched for in an earlier version of the text, to find
 * what was lost.
 */
const contextLength = 10

/**
 * Character added at the start and the end of a text, so that a part lost at the very start or end has characters on both
 * sides.
 */
const edge = '\uffff'

/**
 * Fills in the lost parts of a damaged text from an earlier version of the text. A part that can't be found is replaced by
 * U+0000.
 */
export function restoreLostText(damagedText: string, earlierText: string): string {
  const text = edge + damagedText + edge
  const filled = text.replace(lostBytes, (lost, start: number) => {
    const end = start + lost.length
    const before = text.slice(Math.max(0, start - contextLength), start)
    const after = text.slice(end, end + contextLength)
    return findBetween(edge + earlierText + edge, before, after, lost.length) ?? '\0'.repeat(lost.length)
  })
  return filled.slice(1, -1)
}

/** Returns the characters between the strings `before` and `after` in a text, if possible as many as `length`. */
function findBetween(text: string, before: string, after: string, length: number): string | undefined {
  let found: string | undefined
  for (let at = text.indexOf(before); at >= 0; at = text.indexOf(before, at + 1)) {
    const start = at + before.length
    if (text.startsWith(after, start + length)) return text.slice(start, start + length)
    const end = text.indexOf(after, start + 1)
    if (end < 0) break
    found ??= text.slice(start, end)
  }
  return found
}
