import type { Code, ListItem, Nodes } from 'mdast'
import { fromMarkdown } from 'mdast-util-from-markdown'
import { gfmStrikethroughFromMarkdown } from 'mdast-util-gfm-strikethrough'
import { gfmTaskListItemFromMarkdown } from 'mdast-util-gfm-task-list-item'
import { gfmStrikethrough } from 'micromark-extension-gfm-strikethrough'
import { gfmTaskListItem } from 'micromark-extension-gfm-task-list-item'
import type { LineKind } from './blank_lines.ts'
import {
  createInlineMarkdownReader,
  type FindImage,
  type InlineSegment,
  type TextFormats,
} from './read_inline_markdown.ts'

const syntax = {
  extensions: [
    // Text is only struck through between double "~~". In Chinese messages, a single "~" is a smile.
    gfmStrikethrough({ singleTilde: false }),
    gfmTaskListItem(),
    // Turns off two rules of Markdown: four leading spaces would otherwise make a line code, and "[May]: sun" would define the
    // address of a link. The spaces and that line would be lost.
    { disable: { null: ['codeIndented', 'definition'] } },
  ],
  mdastExtensions: [gfmStrikethroughFromMarkdown(), gfmTaskListItemFromMarkdown()],
}

/** A line of an entry's body, with the first and last row of the Markdown text from which it was read. Rows count from 1. */
export interface MarkdownLine {
  readonly kind: LineKind
  readonly segments: readonly InlineSegment[]
  readonly formats: TextFormats
  readonly from: number
  readonly to: number
}

/** Text that stands for an empty list item in exported Markdown: a non-breaking space. */
export const emptyItemText = '\u00a0'

/** Kind, formats and depth that a quotation or list passes on to the lines inside it. */
interface BlockContext {
  readonly kind: LineKind
  readonly formats: TextFormats
  readonly depth: number
}

/** Converts a Markdown text to the lines of an entry's body. `rows` are the lines of the Markdown text. */
export function parseMarkdownLines(
  text: string,
  rows: readonly string[],
  findImage: FindImage,
): MarkdownLine[] {
  const readInline = createInlineMarkdownReader(findImage)
  const readAll = (nodes: readonly Nodes[], context: BlockContext) =>
    nodes.flatMap((node) => read(node, context))

  const read = (node: Nodes, context: BlockContext): MarkdownLine[] => {
    const { formats } = context
    const at = rowRange(node)
    switch (node.type) {
      case 'paragraph': {
        const segments = readInline(node.children)
        // A paragraph is left out if it contained only images that weren't found.
        return segments.length > 0 ? splitIntoLines(segments, context, at, rows) : []
      }
      case 'html':
        return splitIntoLines([{ insert: node.value, attributes: {} }], context, at, rows)
      case 'heading': {
        const header = { ...formats, header: Math.min(node.depth, 3) }
        return [{ kind: 'heading', segments: readInline(node.children), formats: header, ...at }]
      }
      case 'thematicBreak':
        return [
          { kind: 'divider', segments: [{ insert: { divider: 'hr' }, attributes: {} }], formats: {}, ...at },
        ]
      case 'code':
        return codeLines(node, formats)
      case 'blockquote':
        return readAll(node.children, {
          ...context,
          kind: 'quote',
          formats: { ...formats, blockquote: true },
        })
      case 'list':
        return node.children.flatMap((item) =>
          readListItem(item, node.ordered ? 'ordered' : 'bullet', context),
        )
      default:
        return 'children' in node ? readAll(node.children, context) : []
    }
  }

  const readListItem = (
    item: ListItem,
    listType: 'ordered' | 'bullet',
    { formats, depth, kind }: BlockContext,
  ): MarkdownLine[] => {
    const [first, ...others] = item.children
    const title = first?.type === 'paragraph' ? first : undefined
    const words = title ? readInline(title.children) : []
    const segments = words.length === 1 && words[0]?.insert === emptyItemText ? [] : words
    const { from } = rowRange(item)
    // The Markdown parser doesn't recognize a check box without text. If the brackets are escaped, they are text that the user
    // wrote and no check box.
    const isEscaped = rows[from - 1]?.includes('\\')
    const checkbox = segments.length === 1 && !isEscaped && /^\[([ x])\]$/i.exec(String(segments[0]?.insert))
    const isDone = checkbox ? checkbox[1] !== ' ' : item.checked
    const list = typeof isDone === 'boolean' ? (isDone ? 'checked' : 'unchecked') : listType
    const itemContext = {
      kind: 'list',
      depth,
      formats: { ...formats, list, ...(depth > 0 && { indent: depth }) },
    } as const
    const at = { from, to: rowRange(title ?? item).to }
    const nestedContext = { kind, formats, depth: depth + 1 }
    return title || item.children.length === 0
      ? [
          ...splitIntoLines(checkbox ? [] : segments, itemContext, at, rows),
          ...readAll(others, nestedContext),
        ]
      : readAll(item.children, nestedContext)
  }

  return read(fromMarkdown(text, syntax), { kind: 'text', formats: {}, depth: 0 })
}

const rowRange = ({ position }: Nodes): Pick<MarkdownLine, 'from' | 'to'> => ({
  from: position?.start.line ?? 1,
  to: position?.end.line ?? 1,
})

function codeLines(node: Code, formats: TextFormats): MarkdownLine[] {
  const { from, to } = rowRange(node)
  return node.value.split('\n').map((insert, index, { length }) => ({
    kind: 'code',
    segments: [{ insert, attributes: {} }],
    formats: { ...formats, 'code-block': node.lang || true },
    // The rows with the ``` marks count as part of the first and the last line of a code block.
    from: index === 0 ? from : from + 1 + index,
    to: index === length - 1 ? to : from + 1 + index,
  }))
}

/**
 * Splits parsed Markdown text at its line breaks. Each line gets its leading spaces back, and each image gets a line of its
 * own.
 */
function splitIntoLines(
  segments: readonly InlineSegment[],
  { kind, formats }: BlockContext,
  { from, to }: Pick<MarkdownLine, 'from' | 'to'>,
  rows: readonly string[],
): MarkdownLine[] {
  const lines: InlineSegment[][] = [[]]
  for (const segment of segments) {
    const [first, ...others] =
      typeof segment.insert === 'string' ? segment.insert.split('\n') : [segment.insert]
    if (first) lines.at(-1)?.push({ ...segment, insert: first })
    for (const insert of others) lines.push(insert ? [{ ...segment, insert }] : [])
  }
  // Only the first line of a list item gets the list's format. Further lines belong to the item, but aren't items themselves.
  const { list: _, ...following } = formats
  return lines.flatMap((line, index) => {
    const at = { from: from + index, to: index === lines.length - 1 ? to : from + index }
    const words = kind === 'text' ? restoreLeadingSpaces(line, rows[at.from - 1]) : line
    return separateImages(words).map((lineSegments) => ({
      kind: typeof lineSegments[0]?.insert === 'object' ? 'media' : kind,
      segments: lineSegments,
      formats: index === 0 ? formats : following,
      ...at,
    }))
  })
}

function separateImages(line: readonly InlineSegment[]): (readonly InlineSegment[])[] {
  const at = line.findIndex(({ insert }) => typeof insert === 'object')
  if (at < 0) return [line]
  const [before, image, behind] = [line.slice(0, at), line.slice(at, at + 1), line.slice(at + 1)]
  const hasText = (segments: readonly InlineSegment[]) => segments.some(({ insert }) => insert !== ' ')
  return [...(hasText(before) ? [before] : []), image, ...(hasText(behind) ? separateImages(behind) : [])]
}

/**
 * Restores the spaces at the start of a line, which the Markdown parser drops. An export writes them as non-breaking spaces,
 * which become normal ones here.
 */
function restoreLeadingSpaces(line: readonly InlineSegment[], row = ''): readonly InlineSegment[] {
  const [first, ...others] = line
  if (typeof first?.insert !== 'string') return line
  const text = first.insert.replace(/^\u00a0+/, (blanks) => ' '.repeat(blanks.length))
  return [{ ...first, insert: row.slice(0, row.search(/[^ \t]|$/)) + text }, ...others]
}
