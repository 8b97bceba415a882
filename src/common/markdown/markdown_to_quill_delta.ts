import Delta from 'quill-delta'
import { isWebLink } from '#common/files/is_web_link.ts'
import { blankLinesBetween } from './blank_lines.ts'
import type { FindPicture } from './inline_pieces.ts'
import { type Line, markdownLines } from './markdown_lines.ts'
import { plainLines } from './plain_lines.ts'

const longestText = 2_000_000
const mostMarks = 20_000

/**
 * Reads Markdown, or any other text, as an entry's body. Line breaks and empty lines stay where the writer put them.
 * A link to a picture that the diary doesn't get leads nowhere and is left out; those of the web it can show by itself.
 */
export function markdownToQuillDelta(markdown: string, findPicture: FindPicture = webPicture): Delta {
  const text = markdown.replace(/\r\n?/g, '\n').replace(tooDeep, '$1')
  if (isMadeByMachine(text)) return new Delta().insert(`${text}\n`)
  const rows = text.split('\n')
  const delta = new Delta()
  let above: Line | undefined
  const lines = plainLines(rows, findPicture) ?? withEmptyQuotes(markdownLines(text, rows, findPicture), rows)
  for (const line of lines) {
    const gap = above && longestGap(rows.slice(above.to, line.from - 1))
    if (above && gap) delta.insert('\n'.repeat(blankLinesBetween.read(above.kind, line.kind, gap)))
    for (const { insert, attributes } of line.pieces) delta.insert(insert, attributes)
    delta.insert('\n', line.formats)
    above = line
  }
  return delta.length() > 0 ? delta : delta.insert('\n')
}

const quoteOrPoint = '[ \\t]*(?:>|(?:[*+-]|\\d{1,9}[.)])(?=[ \\t]))'
/** Nobody sets quotations and lists into one another so often, and for the parser each costs more than the one before. */
const tooDeep = new RegExp(`^((?:${quoteOrPoint}){30})(?:${quoteOrPoint})+`, 'gm')

/** For marks upon marks the parser takes the square of their number in time: a small file would stop the diary for hours. */
function isMadeByMachine(text: string): boolean {
  const isDeep = /^[ \t]{100,}[-+*\d]/m.test(text)
  if (isDeep || text.length > longestText) return true
  return text.length > mostMarks && (text.match(/[*_`[\]<!~&]/g)?.length ?? 0) > mostMarks
}

const webPicture: FindPicture = (address) => (isWebLink(address) ? address : undefined)

/** The parser doesn't tell of quoted lines without words. */
function withEmptyQuotes(lines: readonly Line[], rows: readonly string[]): readonly Line[] {
  const isEmptyQuote = (row: string) => row.trimEnd().endsWith('>') && /^[\s>]+$/.test(row)
  if (!rows.some(isEmptyQuote)) return lines
  const read = new Set(
    lines.flatMap(({ from, to }) => Array.from({ length: to - from + 1 }, (_, at) => from + at)),
  )
  const empty = rows.flatMap((row, index): Line[] => {
    const at = index + 1
    if (read.has(at) || !isEmptyQuote(row)) return []
    return [{ kind: 'quote', pieces: [], formats: { blockquote: true }, from: at, to: at }]
  })
  return [...lines, ...empty].sort((a, b) => a.from - b.from)
}

/** A picture that was left out must not leave two. */
function longestGap(rows: readonly string[]): number {
  let [longest, gap] = [0, 0]
  for (const row of rows) {
    gap = row.trim() === '' ? gap + 1 : 0
    longest = Math.max(longest, gap)
  }
  return longest
}
