import { lostBytes } from './mark_lost_text.ts'

/** Number of characters on each side of a lost part by which its place in the earlier text is found. */
const contextLength = 10

/** Marks the start and the end of a text, so that a lost part there has a context too. */
const edge = '\uffff'

/** Fills in the lost parts of a text from an earlier version of it. Where that fails, U+0000 marks them. */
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

/** Returns what stands between two parts of a text, if possible with this length. */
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
