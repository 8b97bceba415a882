import type { Insert } from '#common/body/insert.ts'

/** A piece of a line as it is drawn. */
export interface Piece extends Insert {
  readonly isFound?: boolean
}

/** An embed takes the place of one letter. */
const lettersOf = ({ insert }: Insert) => (typeof insert === 'string' ? insert : '\ufffc')

/**
 * Cuts a line so that the words that somebody looks for, with blanks between them, stand in pieces of their own. A word
 * is found in any letter case, within others, and where only a part of it is bold. Beside other words one like "I" or "the"
 * means itself, and no part of another.
 */
export function highlightMatches(line: readonly Insert[], words: string): readonly Piece[] {
  const wanted = words.split(/\s+/).filter((word) => word !== '')
  if (wanted.length === 0) return line
  const pattern = wanted
    .map((word) => {
      const letters = word.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')
      return wanted.length > 1 && /^[a-z]{1,3}$/i.test(word) ? `\\b${letters}\\b` : letters
    })
    .join('|')
  const found = [...line.map(lettersOf).join('').matchAll(new RegExp(pattern, 'gi'))]
  const cuts = found.flatMap(({ index, 0: word }) => [index, index + word.length])

  let passed = 0
  let start = 0
  return line.flatMap((piece): Piece[] => {
    const from = start
    const end = start + lettersOf(piece).length
    start = end
    if (typeof piece.insert !== 'string') return [piece]
    const parts: Piece[] = []
    for (let at = from; at < end; ) {
      while ((cuts[passed] ?? Number.POSITIVE_INFINITY) <= at) passed++
      const next = Math.min(cuts[passed] ?? end, end)
      // An even number of cuts lies before what stands between two finds.
      parts.push({ ...piece, insert: piece.insert.slice(at - from, next - from), isFound: passed % 2 === 1 })
      at = next
    }
    return parts
  })
}
