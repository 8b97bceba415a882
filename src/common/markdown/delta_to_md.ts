import type { BodyInsert } from '#common/body/body_inserts.ts'
import { parseMediaGroup } from '#common/body/parse_media_group.ts'
import { QuillDocumentHelper } from '#common/body/text_and_media_in_body.ts'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { blankLinesBetween, type LineKind } from './blank_lines.ts'
import { markdownToQuillDelta } from './markdown_to_quill_delta.ts'
import { emptyItemText } from './parse_markdown_lines.ts'
import { mayContainMarkdown, textOfInserts, writeInlineMarkdown } from './write_inline_markdown.ts'

interface Line {
  readonly kind: LineKind
  readonly inserts: readonly BodyInsert[]
  readonly format: Readonly<Record<string, unknown>>
}

/** Returns the Markdown line for a photo or other file in an entry, given the file's key. */
type WriteMedia = (key: string) => string

const text = (words: string): readonly BodyInsert[] => [{ insert: words }]

/**
 * Converts an entry's body to Markdown that is also easy to read as plain text: a character is only escaped where Markdown
 * would interpret it. Colours and font sizes are lost.
 */
export function deltaToMd(body: string, writeMedia: WriteMedia): string {
  const nextNumber = listCounter()
  let markdown = ''
  let previousKind: LineKind | undefined
  let emptyLines = 0
  for (const block of blocksOf(linesOf(body, writeMedia))) {
    const [{ kind, inserts }] = block
    if (kind === 'text' && inserts.length === 0) {
      emptyLines++
      continue
    }
    const blank = previousKind ? blankLinesBetween.write(previousKind, kind, emptyLines) : emptyLines
    markdown += `${'\n'.repeat(blank)}${blockText(block, nextNumber)}\n`
    previousKind = kind
    emptyLines = 0
  }
  return markdown
}

type Block = readonly [Line, ...Line[]]

/** Groups the lines of an entry that Markdown reads as one paragraph, quotation or code block. */
function blocksOf(lines: readonly Line[]): Block[] {
  const blocks: [Line, ...Line[]][] = []
  for (const line of lines) {
    const last = blocks.at(-1)
    const continuesBlock = last?.[0].kind === line.kind && ['text', 'quote', 'code'].includes(line.kind)
    const isEmpty = line.kind === 'text' && (line.inserts.length === 0 || last?.[0].inserts.length === 0)
    if (last && continuesBlock && !isEmpty) last.push(line)
    else blocks.push([line])
  }
  return blocks
}

function linesOf(body: string, writeMedia: WriteMedia): Line[] {
  const lines: Line[] = []
  QuillDocumentHelper.diaryToDocument(body).eachLine((line, format) => {
    let words: BodyInsert[] = []
    const flushText = () => {
      if (words.length > 0) lines.push({ kind: lineKind(format), inserts: words, format })
      words = []
    }
    const before = lines.length
    for (const operation of line.ops as BodyInsert[]) {
      if (typeof operation.insert === 'string')
        words.push({ ...operation, insert: operation.insert.replaceAll('\r', ' ') })
      else {
        flushText()
        lines.push(...embedLines(operation.insert, writeMedia))
      }
    }
    flushText()
    if (lines.length === before && line.ops.length === 0)
      lines.push({ kind: lineKind(format), inserts: [], format })
  })
  return lines
}

function lineKind({ header, list, blockquote, 'code-block': code }: Line['format']): LineKind {
  if (code) return 'code'
  if (header) return 'heading'
  if (list) return 'list'
  return blockquote ? 'quote' : 'text'
}

/**
 * Returns the Markdown lines for an embed, such as a photo, a divider or a link card. For an unknown kind of embed, returns
 * none.
 */
function embedLines(embed: Exclude<BodyInsert['insert'], string>, writeMedia: WriteMedia): Line[] {
  if ('divider' in embed) return [{ kind: 'divider', inserts: text('- - -'), format: {} }]
  const link = 'super-link' in embed ? tryParseJson(String(embed['super-link'])) : undefined
  if (isJsonObject(link) && typeof link.url === 'string') {
    const title = typeof link.title === 'string' && link.title.trim() !== '' ? link.title : link.url
    const words = { insert: title.replace(/\s+/g, ' '), attributes: { link: link.url } }
    // The description of a song or book is its singer or author, whose name is written behind the title.
    const creator = link.type === 'music' || link.type === 'book' ? String(link.description ?? '').trim() : ''
    const by = creator === '' ? [] : text(` – ${creator.replace(/\s+/g, ' ')}`)
    return [{ kind: 'text', inserts: [words, ...by], format: {} }]
  }
  const keys = parseMediaGroup(embed)?.mediaKeys ?? []
  const lines = keys.filter((key) => key !== '').map(writeMedia)
  return lines.filter(Boolean).map((line) => ({ kind: 'media', inserts: text(line), format: {} }))
}

function blockText(block: Block, nextNumber: ListCounter): string {
  const [{ kind, inserts, format }] = block
  if (kind === 'media' || kind === 'divider') return textOfInserts(inserts)
  if (kind === 'code') return codeBlock(block)
  const prefix = linePrefix(kind, format, nextNumber)
  const words = block.map((line) => textOfInserts(line.inserts)).join('\n')
  // An empty list item gets a placeholder as its text. Without it, Markdown would read "-" as a sign that the line above is a
  // heading, and "[ ]" would not be a check box.
  if (kind === 'list' && words === '') return prefix + emptyItemText
  const render: Render = (withFormats, isEscaped) =>
    block
      .map((line) => prefix + withHardSpaces(writeInlineMarkdown(line.inserts, { withFormats, isEscaped })))
      // Two spaces at the end of a line make Markdown keep the line break.
      .join('  \n')
  const isPlain = block.every((line) => line.inserts.every(({ attributes }) => !attributes))
  return isPlain && !mayContainMarkdown(words) ? render(false, false) : simplestMarkdown(words, render)
}

/** Converts text without formats to one Markdown paragraph. */
export function plainToMd(words: string): string {
  const lines = words.split('\n')
  const render: Render = (_, isEscaped) =>
    lines
      .map((line) => writeInlineMarkdown([{ insert: line }], { withFormats: false, isEscaped }))
      .join('  \n')
  return simplestMarkdown(words, render)
}

type Render = (withFormats: boolean, isEscaped: boolean) => string

function simplestMarkdown(words: string, render: Render): string {
  const candidates = hiddenByOtherReaders.test(words)
    ? [render(true, true)]
    : [render(true, false), render(true, true)]
  return candidates.find((markdown) => isReadAs(markdown, words)) ?? render(false, true)
}

/**
 * Matches text that other Markdown readers wouldn't show: they take <these> for HTML and "[May]: sun" for the address of a
 * link.
 */
const hiddenByOtherReaders = /<[a-z/!?]|^[ \t]*\[[^\]\n]*\]:/im

/** Replaces spaces at the start of a line by non-breaking ones. Otherwise Markdown would read the line as code. */
const withHardSpaces = (line: string) =>
  line.replace(/^[ \t]+/, (blanks) => '\u00a0'.repeat(blanks.replaceAll('\t', '    ').length))

function isReadAs(markdown: string, words: string): boolean {
  const read = markdownToQuillDelta(markdown).ops.map(({ insert }) =>
    typeof insert === 'string' ? insert : '\u0000',
  )
  return trimmed(read.join('')) === trimmed(words)
}

const trimmed = (text: string) => text.replace(/^\s+|(?<!\s)\s+$/gm, '')

type ListCounter = (format: Line['format'], isList: boolean) => number

/**
 * Returns a function that numbers the items of numbered lists. Numbers restart where a list was interrupted, but not after
 * indented lines below an item. Deeper levels restart below each item.
 */
function listCounter(): ListCounter {
  let counts: number[] = []
  return ({ list, indent }, isList) => {
    const level = Number(indent) || 0
    counts = isList || level > 0 ? counts.slice(0, level + 1) : []
    if (list !== 'ordered') counts[level] = 0
    else counts[level] = (counts[level] ?? 0) + 1
    return counts[level] ?? 0
  }
}

function linePrefix(kind: LineKind, format: Line['format'], nextNumber: ListCounter): string {
  const number = nextNumber(format, kind === 'list')
  if (kind === 'heading') return `${'#'.repeat(Math.min(6, Number(format.header) || 1))} `
  if (kind === 'quote') return '> '
  if (kind !== 'list') return ''
  const markers: Readonly<Record<string, string>> = {
    ordered: `${number}. `,
    checked: '- [x] ',
    unchecked: '- [ ] ',
  }
  return '    '.repeat(Math.min(8, Number(format.indent) || 0)) + (markers[String(format.list)] ?? '- ')
}

function codeBlock(block: Block): string {
  const language = block[0].format['code-block']
  const lines = block.map(({ inserts }) => textOfInserts(inserts))
  const longest = Math.max(2, ...lines.map((line) => /^\s*(`*)/.exec(line)?.[1]?.length ?? 0))
  const fence = '`'.repeat(longest + 1)
  const name =
    typeof language === 'string' && /^\w+$/.test(language) && language !== 'true' && language !== 'plain'
  return [`${fence}${name ? language : ''}`, ...lines, fence].join('\n')
}
