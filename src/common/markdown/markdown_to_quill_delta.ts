import Delta from 'quill-delta'
import { isWebLink } from '#common/files/is_web_link.ts'
import { blankLinesBetween } from './blank_lines.ts'
import { type MarkdownLine, parseMarkdownLines } from './parse_markdown_lines.ts'
import { parseSimpleMarkdownFast } from './parse_simple_markdown_fast.ts'
import type { FindImage } from './read_inline_markdown.ts'

const maxTextLength = 2_000_000
const maxMarks = 20_000
const maxUnderlinedHeadings = 2000

/**
 * Converts Markdown, or any other text, to an entry's body. Line breaks and empty lines are kept. Images that `findImage`
 * doesn't find are left out; by default it finds all images on the web.
 */
export function markdownToQuillDelta(markdown: string, findImage: FindImage = keepWebImage): Delta {
  const text = markdown.replace(/\r\n?/g, '\n').replace(tooDeep, '$1')
  if (isTooComplex(text)) return new Delta().insert(`${text}\n`)
  const rows = text.split('\n')
  const delta = new Delta()
  let previous: MarkdownLine | undefined
  const lines =
    parseSimpleMarkdownFast(rows, findImage) ??
    withEmptyQuotes(parseMarkdownLines(text, rows, findImage), rows)
  for (const line of lines) {
    const gap = previous && longestGap(rows.slice(previous.to, line.from - 1))
    if (previous && gap) delta.insert('\n'.repeat(blankLinesBetween.read(previous.kind, line.kind, gap)))
    for (const { insert, attributes } of line.segments) delta.insert(insert, attributes)
    delta.insert('\n', line.formats)
    previous = line
  }
  return delta.length() > 0 ? delta : delta.insert('\n')
}

const quoteOrListItem = '[ \\t]*(?:>|(?:[*+-]|\\d{1,9}[.)])(?=[ \\t]))'
/**
 * Matches the marks of quotations and lists below the 30th level, which are removed. Nobody writes so many levels, and each one
 * takes the parser longer than the one before.
 */
const tooDeep = new RegExp(`^((?:${quoteOrListItem}){30})(?:${quoteOrListItem})+`, 'gm')

/**
 * Whether a Markdown text would block the parser for too long. The parser's time grows with the square of the number of marks,
 * so even a small file could stop the app for hours.
 */
function isTooComplex(text: string): boolean {
  const isDeep = /^[ \t]{100,}[-+*\d]/m.test(text)
  if (isDeep || text.length > maxTextLength) return true
  const underlines = text.match(/(?<=\S[ \t]*)\n[ \t>]*(?:=+|-+)[ \t]*$/gm)
  if (underlines && underlines.length > maxUnderlinedHeadings) return true
  return text.length > maxMarks && (text.match(/[*_`[\]<!~&]/g)?.length ?? 0) > maxMarks
}

const keepWebImage: FindImage = (address) => (isWebLink(address) ? address : undefined)

/** Adds the lines of quotations that have no text, because the Markdown parser leaves them out. */
function withEmptyQuotes(lines: readonly MarkdownLine[], rows: readonly string[]): readonly MarkdownLine[] {
  const isEmptyQuote = (row: string) => row.trimEnd().endsWith('>') && /^[\s>]+$/.test(row)
  if (!rows.some(isEmptyQuote)) return lines
  const readRows = new Set(
    lines.flatMap(({ from, to }) => Array.from({ length: to - from + 1 }, (_, at) => from + at)),
  )
  const empty = rows.flatMap((row, index): MarkdownLine[] => {
    const at = index + 1
    if (readRows.has(at) || !isEmptyQuote(row)) return []
    return [{ kind: 'quote', segments: [], formats: { blockquote: true }, from: at, to: at }]
  })
  return [...lines, ...empty].sort((a, b) => a.from - b.from)
}

/**
 * Returns the length of the longest run of empty lines. Where an image was left out there is a run before and one after it,
 * which must not be added up.
 */
function longestGap(rows: readonly string[]): number {
  let [longest, gap] = [0, 0]
  for (const row of rows) {
    gap = row.trim() === '' ? gap + 1 : 0
    longest = Math.max(longest, gap)
  }
  return longest
}
