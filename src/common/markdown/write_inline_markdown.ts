import type { BodyInsert } from '#common/body/body_inserts.ts'

interface InlineOptions {
  /** Whether formats such as bold are written as Markdown. Otherwise only the text is written. */
  readonly withFormats: boolean
  readonly isEscaped: boolean
}

interface Span {
  readonly from: number
  readonly to: number
  readonly value: unknown
}

/** Formats of text that are written as Markdown, from the outermost mark to the innermost. */
const formats = ['link', 'bold', 'strike', 'italic', 'code'] as const
type Format = (typeof formats)[number]

const isLetter = (character = '') => /[^\s\p{P}\p{S}]/u.test(character)
const isPunctuation = (character = '') => /[\p{P}\p{S}]/u.test(character)
const isScriptLink = (link: unknown) => /^\s*(javascript|vbscript|data):/i.test(String(link))

/** Converts the text of a line to Markdown. Formats that Markdown doesn't have are lost. */
export function writeInlineMarkdown(inserts: readonly BodyInsert[], options: InlineOptions): string {
  const text = textOfInserts(inserts)
  const spans = Object.fromEntries(formats.map((format) => [format, spansOf(inserts, format)]))

  const write = (from: number, to: number, level: number): string => {
    const format = formats[level]
    if (!format) return options.isEscaped ? escaped(text.slice(from, to), from === 0) : text.slice(from, to)
    let written = ''
    let at = from
    for (const span of options.withFormats ? (spans[format] ?? []) : []) {
      const range = shrinkToWords(text, Math.max(from, span.from), Math.min(to, span.to), format)
      if (range.from >= range.to) continue
      const words =
        format === 'code' ? text.slice(range.from, range.to) : write(range.from, range.to, level + 1)
      written +=
        write(at, range.from, level + 1) + withMarkers(words, format, span.value, touchesLetters(text, range))
      at = range.to
    }
    return written + write(at, to, level + 1)
  }
  return write(0, text.length, 0)
}

export const textOfInserts = (inserts: readonly BodyInsert[]): string =>
  inserts.map(({ insert }) => insert).join('')

function spansOf(inserts: readonly BodyInsert[], format: Format): Span[] {
  const spans: Span[] = []
  let at = 0
  for (const { insert, attributes } of inserts) {
    const [from, to] = [at, at + String(insert).length]
    const value = attributes?.[format]
    const last = spans.at(-1)
    if (value && !(format === 'link' && isScriptLink(value))) {
      if (last?.to === from && last.value === value) spans.splice(-1, 1, { ...last, to })
      else spans.push({ from, to, value })
    }
    at = to
  }
  return spans
}

/**
 * Shrinks the range of a format until Markdown recognizes its marks, which must stand directly beside a word. If the bold text
 * "bold, " is followed by a letter, its comma and space are no longer bold.
 */
function shrinkToWords(
  text: string,
  start: number,
  end: number,
  format: Format,
): { from: number; to: number } {
  let [from, to] = [start, end]
  const canShrink = (edge: string | undefined, outside: string | undefined) =>
    /\s/.test(edge ?? '') ||
    (format !== 'link' && format !== 'code' && isPunctuation(edge) && isLetter(outside))
  while (from < to && canShrink(text[from], text[from - 1])) from++
  while (from < to && canShrink(text[to - 1], text[to])) to--
  return { from, to }
}

const touchesLetters = (text: string, { from, to }: { from: number; to: number }) =>
  isLetter(text[from - 1]) || isLetter(text[to])

function withMarkers(words: string, format: Format, value: unknown, isWithinWord: boolean): string {
  switch (format) {
    case 'link':
      return `[${words}](${escapeAddress(String(value))})`
    case 'bold':
      return `**${words}**`
    case 'strike':
      return `~~${words}~~`
    case 'italic':
      // Markdown reads "_" as italic only at the ends of a word, and Chinese has no spaces between words. So "*" is used within
      // a word.
      return isWithinWord ? `*${words}*` : `_${words}_`
    case 'code': {
      const longest = Math.max(0, ...(words.match(/`+/g) ?? []).map(({ length }) => length))
      const fence = '`'.repeat(longest + 1)
      return longest > 0 ? `${fence} ${words} ${fence}` : fence + words + fence
    }
  }
}

/** Escapes the address of a link or file for Markdown, where a space or bracket would end the address. */
export const escapeAddress = (link: string): string =>
  link.replace(/[\s()<>"\\]/g, (sign) => `%${sign.charCodeAt(0).toString(16).padStart(2, '0').toUpperCase()}`)

const specialCharacters = /[\\`*_~[\]<>&]/g
/** Matches "#" at the end of a text. Markdown would remove it from a heading. */
const trailingHashes = /(?<=\s)#+\s*$/
const leadingMarkers = /^(\s*)(?:([#>+=-])|(\d{1,9})([.)]))/

function escaped(text: string, isStart: boolean): string {
  const words = text.replace(specialCharacters, '\\$&').replace(trailingHashes, '\\$&')
  if (!isStart) return words
  return words.replace(leadingMarkers, (_, blanks, sign, number, stop) =>
    sign ? `${blanks}\\${sign}` : `${blanks}${number}\\${stop}`,
  )
}

/** Whether a text contains characters that Markdown might read as marks instead of plain text. */
export const mayContainMarkdown = (text: string): boolean =>
  /[\\`*_~[\]<&]|^[^\S\r\n]*([#>+=-]|\d{1,9}[.)])|\s#+\s*$/m.test(text)
