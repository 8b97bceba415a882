import type { MarkdownLine } from './parse_markdown_lines.ts'
import type { FindImage } from './read_inline_markdown.ts'

const escapedCharacter = /\\([!-/:-@[-`{-~])/g
const replaceEscapes = (row: string, replacement: string) =>
  row.includes('\\') ? row.replace(escapedCharacter, replacement) : row

/** Matches Markdown that only the full parser can read: all but plain text, headings, and images on a line of their own. */
const anyMarkdown = new RegExp(
  [
    // Marks of formats, links, HTML and entities, and characters that the Markdown parser changes.
    String.raw`[*_\`\\\0\u00a0\u2028\u2029]|~~|\]\(|<[a-z/!?]|&[#a-z]`,
    // Marks of quotations, list items and dividers, and lines of `=` or `-`, which turn the line above into a heading.
    String.raw`^[ \t]*(?:>|(?:[-+]|\d+[.)])(?:[ \t]|$)|[=-]+[ \t]*$|[ \t]#)`,
  ].join('|'),
  'im',
)
const heading = /^(#{1,6})[ \t]+([^ \t#](?:.*[^ \t#])?)[ \t]*$/
const startsHeading = /^#{1,6}(?:[ \t]|$)/
const isEmpty = (row = '') => /^[ \t]*$/.test(row)
const imageLine = /^!\[[^[\]!]*\]\(([^\s()<>"'\\&]+)\)$/

/**
 * Converts a Markdown text that only contains words, headings, and images on lines of their own, as most entries do. The full
 * parser takes a hundred times as long. Returns undefined for any other text.
 */
export function parseSimpleMarkdownFast(
  rows: readonly string[],
  findImage: FindImage,
): MarkdownLine[] | undefined {
  const lines: MarkdownLine[] = []
  for (const [index, row] of rows.entries()) {
    if (isEmpty(row)) continue
    const at = { from: index + 1, to: index + 1 }
    const address = imageLine.exec(row)?.[1]
    if (address !== undefined && isEmpty(rows[index - 1]) && isEmpty(rows[index + 1])) {
      const image = findImage(address)
      if (image === undefined) continue
      lines.push({ kind: 'media', segments: [{ insert: { image }, attributes: {} }], formats: {}, ...at })
      continue
    }
    if (anyMarkdown.test(replaceEscapes(row, 'a'))) return undefined
    const [, hashes, title] = heading.exec(row) ?? []
    if (hashes && title) {
      const segments = [{ insert: replaceEscapes(title, '$1'), attributes: {} }]
      lines.push({
        kind: 'heading',
        segments: segments,
        formats: { header: Math.min(hashes.length, 3) },
        ...at,
      })
    } else if (startsHeading.test(row)) return undefined
    else {
      const insert = replaceEscapes(
        /[ \t]$/.test(row.slice(-1)) ? row.replace(/(?<![ \t])[ \t]+$/, '') : row,
        '$1',
      )
      lines.push({ kind: 'text', segments: [{ insert, attributes: {} }], formats: {}, ...at })
    }
  }
  return lines
}
