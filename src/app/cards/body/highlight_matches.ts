import type { BodyInsert } from '#common/body/body_inserts.ts'

/** A part of a line of text that is rendered in one element. */
interface TextPart extends BodyInsert {
  readonly isFound?: boolean
}

/** Returns the text of a Quill operation. An embed counts as one character. */
const textOf = ({ insert }: BodyInsert) => (typeof insert === 'string' ? insert : '\ufffc')

/**
 * Splits a line so that each found word is a part of its own. `words` is the search text, with spaces between the words. A word
 * is found in any letter case, within other words, and if only a part of it is bold. In a search for several words, short ones
 * such as "I" or "the" only match whole words.
 */
export function highlightMatches(line: readonly BodyInsert[], words: string): readonly TextPart[] {
  const searchWords = words.split(/\s+/).filter((word) => word !== '')
  if (searchWords.length === 0) return line
  const pattern = searchWords
    .map((word) => {
      const letters = word.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')
      return searchWords.length > 1 && /^[a-z]{1,3}$/i.test(word) ? `\\b${letters}\\b` : letters
    })
    .join('|')
  const matches = [...line.map(textOf).join('').matchAll(new RegExp(pattern, 'gi'))]
  const cuts = matches.flatMap(({ index, 0: word }) => [index, index + word.length])

  let passedCuts = 0
  let start = 0
  return line.flatMap((part): TextPart[] => {
    const from = start
    const end = start + textOf(part).length
    start = end
    if (typeof part.insert !== 'string') return [part]
    const parts: TextPart[] = []
    for (let at = from; at < end; ) {
      while ((cuts[passedCuts] ?? Number.POSITIVE_INFINITY) <= at) passedCuts++
      const next = Math.min(cuts[passedCuts] ?? end, end)
      // `cuts` contains the start and the end of each match. After an odd number of cuts the text is inside a match.
      parts.push({
        ...part,
        insert: part.insert.slice(at - from, next - from),
        isFound: passedCuts % 2 === 1,
      })
      at = next
    }
    return parts
  })
}
