import type { Insert } from '#common/body/insert.ts'
import { mediaGroupOf } from '#common/body/media_group_of.ts'
import { QuillDocumentHelper } from '#common/body/quill_document_helper.ts'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { blankLinesBetween, type LineKind } from './blank_lines.ts'
import { inlineMarkdown, mayContainMarkdown, wordsOf } from './inline_markdown.ts'
import { emptyPoint } from './markdown_lines.ts'
import { markdownToQuillDelta } from './markdown_to_quill_delta.ts'

interface Line {
  readonly kind: LineKind
  readonly inserts: readonly Insert[]
  readonly format: Readonly<Record<string, unknown>>
}

/** Returns the line for a file of a media group, given its key. */
type WriteMedia = (key: string) => string

const text = (words: string): readonly Insert[] => [{ insert: words }]

/**
 * Converts an entry's body to Markdown that is also easy to read as plain text: a character is only escaped where Markdown
 * would interpret it. Colours and font sizes are lost.
 */
export function deltaToMd(body: string, writeMedia: WriteMedia): string {
  const count = listCounter()
  let markdown = ''
  let above: LineKind | undefined
  let emptyLines = 0
  for (const block of blocksOf(linesOf(body, writeMedia))) {
    const [{ kind, inserts }] = block
    if (kind === 'text' && inserts.length === 0) {
      emptyLines++
      continue
    }
    const blank = above ? blankLinesBetween.write(above, kind, emptyLines) : emptyLines
    markdown += `${'\n'.repeat(blank)}${blockText(block, count)}\n`
    above = kind
    emptyLines = 0
  }
  return markdown
}

type Block = readonly [Line, ...Line[]]

/** Groups lines that Markdown reads as one paragraph, quotation or code block. */
function blocksOf(lines: readonly Line[]): Block[] {
  const blocks: [Line, ...Line[]][] = []
  for (const line of lines) {
    const last = blocks.at(-1)
    const isOneMore = last?.[0].kind === line.kind && ['text', 'quote', 'code'].includes(line.kind)
    const isEmpty = line.kind === 'text' && (line.inserts.length === 0 || last?.[0].inserts.length === 0)
    if (last && isOneMore && !isEmpty) last.push(line)
    else blocks.push([line])
  }
  return blocks
}

function linesOf(body: string, writeMedia: WriteMedia): Line[] {
  const lines: Line[] = []
  QuillDocumentHelper.diaryToDocument(body).eachLine((line, format) => {
    let words: Insert[] = []
    const endWords = () => {
      if (words.length > 0) lines.push({ kind: kindOf(format), inserts: words, format })
      words = []
    }
    const before = lines.length
    for (const piece of line.ops as Insert[]) {
      if (typeof piece.insert === 'string')
        words.push({ ...piece, insert: piece.insert.replaceAll('\r', ' ') })
      else {
        endWords()
        lines.push(...embedLines(piece.insert, writeMedia))
      }
    }
    endWords()
    if (lines.length === before && line.ops.length === 0)
      lines.push({ kind: kindOf(format), inserts: [], format })
  })
  return lines
}

function kindOf({ header, list, blockquote, 'code-block': code }: Line['format']): LineKind {
  if (code) return 'code'
  if (header) return 'heading'
  if (list) return 'list'
  return blockquote ? 'quote' : 'text'
}

/** Returns no lines for an unknown embed. */
function embedLines(embed: Exclude<Insert['insert'], string>, writeMedia: WriteMedia): Line[] {
  if ('divider' in embed) return [{ kind: 'divider', inserts: text('- - -'), format: {} }]
  const link = 'super-link' in embed ? tryParseJson(String(embed['super-link'])) : undefined
  if (isJsonObject(link) && typeof link.url === 'string') {
    const title = typeof link.title === 'string' && link.title.trim() !== '' ? link.title : link.url
    const words = { insert: title.replace(/\s+/g, ' '), attributes: { link: link.url } }
    // The description of a song or book is its singer or author, which belongs to the title.
    const maker = link.type === 'music' || link.type === 'book' ? String(link.description ?? '').trim() : ''
    const by = maker === '' ? [] : text(` – ${maker.replace(/\s+/g, ' ')}`)
    return [{ kind: 'text', inserts: [words, ...by], format: {} }]
  }
  const keys = mediaGroupOf(embed)?.mediaKeys ?? []
  const written = keys.filter((key) => key !== '').map(writeMedia)
  return written.filter(Boolean).map((line) => ({ kind: 'media', inserts: text(line), format: {} }))
}

function blockText(block: Block, count: ListCounter): string {
  const [{ kind, inserts, format }] = block
  if (kind === 'media' || kind === 'divider') return wordsOf(inserts)
  if (kind === 'code') return codeBlock(block)
  const prefix = prefixOf(kind, format, count)
  const words = block.map((line) => wordsOf(line.inserts)).join('\n')
  // A list item without text needs a placeholder: "-" would turn the line above it into a heading, and "[ ]" would not be a
  // check box.
  if (kind === 'list' && words === '') return prefix + emptyPoint
  const write: Write = (withFormats, isEscaped) =>
    block
      .map((line) => prefix + withWidth(inlineMarkdown(line.inserts, { withFormats, isEscaped })))
      // Two spaces at the end of a line keep the line break.
      .join('  \n')
  const isPlain = block.every((line) => line.inserts.every(({ attributes }) => !attributes))
  return isPlain && !mayContainMarkdown(words) ? write(false, false) : plainest(words, write)
}

/** Converts lines without formats to one Markdown paragraph. */
export function plainToMd(words: string): string {
  const lines = words.split('\n')
  const write: Write = (_, isEscaped) =>
    lines.map((line) => inlineMarkdown([{ insert: line }], { withFormats: false, isEscaped })).join('  \n')
  return plainest(words, write)
}

type Write = (withFormats: boolean, isEscaped: boolean) => string

function plainest(words: string, write: Write): string {
  const ways = isHiddenByOthers.test(words) ? [write(true, true)] : [write(true, false), write(true, true)]
  return ways.find((markdown) => readsAs(markdown, words)) ?? write(false, true)
}

/** Other Markdown readers take <these> for HTML and "[May]: sun" for the address of a link, and show neither. */
const isHiddenByOthers = /<[a-z/!?]|^[ \t]*\[[^\]\n]*\]:/im

/** Replaces leading spaces by non-breaking ones. Otherwise Markdown would read the line as code. */
const withWidth = (line: string) =>
  line.replace(/^[ \t]+/, (blanks) => '\u00a0'.repeat(blanks.replaceAll('\t', '    ').length))

function readsAs(markdown: string, words: string): boolean {
  const read = markdownToQuillDelta(markdown).ops.map(({ insert }) =>
    typeof insert === 'string' ? insert : '\u0000',
  )
  return trimmed(read.join('')) === trimmed(words)
}

const trimmed = (text: string) => text.replace(/^\s+|(?<!\s)\s+$/gm, '')

type ListCounter = (format: Line['format'], isList: boolean) => number

/**
 * Returns a function that counts the items of numbered lists. Numbers restart where a list was interrupted, but not after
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

function prefixOf(kind: LineKind, format: Line['format'], count: ListCounter): string {
  const number = count(format, kind === 'list')
  if (kind === 'heading') return `${'#'.repeat(Math.min(6, Number(format.header) || 1))} `
  if (kind === 'quote') return '> '
  if (kind !== 'list') return ''
  const marks: Readonly<Record<string, string>> = {
    ordered: `${number}. `,
    checked: '- [x] ',
    unchecked: '- [ ] ',
  }
  return '    '.repeat(Math.min(8, Number(format.indent) || 0)) + (marks[String(format.list)] ?? '- ')
}

function codeBlock(block: Block): string {
  const language = block[0].format['code-block']
  const lines = block.map(({ inserts }) => wordsOf(inserts))
  const longest = Math.max(2, ...lines.map((line) => /^\s*(`*)/.exec(line)?.[1]?.length ?? 0))
  const fence = '`'.repeat(longest + 1)
  const name =
    typeof language === 'string' && /^\w+$/.test(language) && language !== 'true' && language !== 'plain'
  return [`${fence}${name ? language : ''}`, ...lines, fence].join('\n')
}
