import type { FindPicture } from './inline_pieces.ts'
import type { Line } from './markdown_lines.ts'

const escapedSign = /\\([!-/:-@[-`{-~])/g
const withoutEscapes = (row: string, sign: string) =>
  row.includes('\\') ? row.replace(escapedSign, sign) : row

/** Whatever might be more than words, a heading or a picture by itself. */
const marks = new RegExp(
  [
    // Formats, links, addresses, entities, and signs that the parser changes.
    String.raw`[*_\`\\\0\u00a0\u2028\u2029]|~~|\]\(|<[a-z/!?]|&[#a-z]`,
    // Quotations, points, and the lines below a heading or between two parts.
    String.raw`^[ \t]*(?:>|(?:[-+]|\d+[.)])(?:[ \t]|$)|[=-]+[ \t]*$|[ \t]#)`,
  ].join('|'),
  'im',
)
const heading = /^(#{1,6})[ \t]+([^ \t#](?:.*[^ \t#])?)[ \t]*$/
const startsHeading = /^#{1,6}(?:[ \t]|$)/
const isEmpty = (row = '') => /^[ \t]*$/.test(row)
const picture = /^!\[[^[\]!]*\]\(([^\s()<>"'\\&]+)\)$/

/**
 * Reads the rows of a text that has nothing but words, headings and pictures by themselves, as most entries do: the parser
 * takes a hundred times as long. Answers nothing for any other text.
 */
export function plainLines(rows: readonly string[], findPicture: FindPicture): Line[] | undefined {
  const lines: Line[] = []
  for (const [index, row] of rows.entries()) {
    if (isEmpty(row)) continue
    const at = { from: index + 1, to: index + 1 }
    const address = picture.exec(row)?.[1]
    if (address !== undefined && isEmpty(rows[index - 1]) && isEmpty(rows[index + 1])) {
      const image = findPicture(address)
      if (image === undefined) continue
      lines.push({ kind: 'media', pieces: [{ insert: { image }, attributes: {} }], formats: {}, ...at })
      continue
    }
    if (marks.test(withoutEscapes(row, 'a'))) return undefined
    const [, signs, title] = heading.exec(row) ?? []
    if (signs && title) {
      const pieces = [{ insert: withoutEscapes(title, '$1'), attributes: {} }]
      lines.push({ kind: 'heading', pieces, formats: { header: Math.min(signs.length, 3) }, ...at })
    } else if (startsHeading.test(row)) return undefined
    else {
      const insert = withoutEscapes(
        /[ \t]$/.test(row.slice(-1)) ? row.replace(/(?<![ \t])[ \t]+$/, '') : row,
        '$1',
      )
      lines.push({ kind: 'text', pieces: [{ insert, attributes: {} }], formats: {}, ...at })
    }
  }
  return lines
}
