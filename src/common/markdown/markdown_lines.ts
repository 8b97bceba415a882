import type { Code, ListItem, Nodes } from 'mdast'
import { fromMarkdown } from 'mdast-util-from-markdown'
import { gfmStrikethroughFromMarkdown } from 'mdast-util-gfm-strikethrough'
import { gfmTaskListItemFromMarkdown } from 'mdast-util-gfm-task-list-item'
import { gfmStrikethrough } from 'micromark-extension-gfm-strikethrough'
import { gfmTaskListItem } from 'micromark-extension-gfm-task-list-item'
import type { LineKind } from './blank_lines.ts'
import { type FindPicture, type Formats, type Piece, piecesReader } from './inline_pieces.ts'

const syntax = {
  extensions: [
    // In Chinese messages, a single "~" is a smile.
    gfmStrikethrough({ singleTilde: false }),
    gfmTaskListItem(),
    // Four leading spaces don't make code, and "[May]: sun" isn't the address of a link. Otherwise the spaces and the line
    // would be lost.
    { disable: { null: ['codeIndented', 'definition'] } },
  ],
  mdastExtensions: [gfmStrikethroughFromMarkdown(), gfmTaskListItemFromMarkdown()],
}

/** A line of an entry's body, and the rows of the Markdown text from which it was read. Rows count from 1. */
export interface Line {
  readonly kind: LineKind
  readonly pieces: readonly Piece[]
  readonly formats: Formats
  readonly from: number
  readonly to: number
}

/** Text of a list item that is empty. */
export const emptyPoint = '\u00a0'

/** What lines inside a quotation or list inherit from it. */
interface Place {
  readonly kind: LineKind
  readonly formats: Formats
  readonly depth: number
}

/** Reads a Markdown text. `rows` are its lines. */
export function markdownLines(text: string, rows: readonly string[], findPicture: FindPicture): Line[] {
  const piecesOf = piecesReader(findPicture)
  const readAll = (nodes: readonly Nodes[], place: Place) => nodes.flatMap((node) => read(node, place))

  const read = (node: Nodes, place: Place): Line[] => {
    const { formats } = place
    const at = rowsOf(node)
    switch (node.type) {
      case 'paragraph': {
        const pieces = piecesOf(node.children)
        // A paragraph disappears if it contained only images that weren't found.
        return pieces.length > 0 ? brokenIntoLines(pieces, place, at, rows) : []
      }
      case 'html':
        return brokenIntoLines([{ insert: node.value, attributes: {} }], place, at, rows)
      case 'heading': {
        const header = { ...formats, header: Math.min(node.depth, 3) }
        return [{ kind: 'heading', pieces: piecesOf(node.children), formats: header, ...at }]
      }
      case 'thematicBreak':
        return [
          { kind: 'divider', pieces: [{ insert: { divider: 'hr' }, attributes: {} }], formats: {}, ...at },
        ]
      case 'code':
        return codeLines(node, formats)
      case 'blockquote':
        return readAll(node.children, { ...place, kind: 'quote', formats: { ...formats, blockquote: true } })
      case 'list':
        return node.children.flatMap((item) => readPoint(item, node.ordered ? 'ordered' : 'bullet', place))
      default:
        return 'children' in node ? readAll(node.children, place) : []
    }
  }

  const readPoint = (item: ListItem, mark: 'ordered' | 'bullet', { formats, depth, kind }: Place): Line[] => {
    const [first, ...others] = item.children
    const title = first?.type === 'paragraph' ? first : undefined
    const words = title ? piecesOf(title.children) : []
    const pieces = words.length === 1 && words[0]?.insert === emptyPoint ? [] : words
    const { from } = rowsOf(item)
    // The parser doesn't recognize a check box without text. Escaped brackets are text that somebody wrote.
    const isEscaped = rows[from - 1]?.includes('\\')
    const box = pieces.length === 1 && !isEscaped && /^\[([ x])\]$/i.exec(String(pieces[0]?.insert))
    const isDone = box ? box[1] !== ' ' : item.checked
    const list = typeof isDone === 'boolean' ? (isDone ? 'checked' : 'unchecked') : mark
    const point = {
      kind: 'list',
      depth,
      formats: { ...formats, list, ...(depth > 0 && { indent: depth }) },
    } as const
    const at = { from, to: rowsOf(title ?? item).to }
    const rest = { kind, formats, depth: depth + 1 }
    return title || item.children.length === 0
      ? [...brokenIntoLines(box ? [] : pieces, point, at, rows), ...readAll(others, rest)]
      : readAll(item.children, rest)
  }

  return read(fromMarkdown(text, syntax), { kind: 'text', formats: {}, depth: 0 })
}

const rowsOf = ({ position }: Nodes): Pick<Line, 'from' | 'to'> => ({
  from: position?.start.line ?? 1,
  to: position?.end.line ?? 1,
})

function codeLines(node: Code, formats: Formats): Line[] {
  const { from, to } = rowsOf(node)
  return node.value.split('\n').map((insert, index, { length }) => ({
    kind: 'code',
    pieces: [{ insert, attributes: {} }],
    formats: { ...formats, 'code-block': node.lang || true },
    // The rows with the ``` marks belong to the first and the last line.
    from: index === 0 ? from : from + 1 + index,
    to: index === length - 1 ? to : from + 1 + index,
  }))
}

/** Splits text at its line breaks and gives each line its leading spaces back. An image gets a line of its own. */
function brokenIntoLines(
  pieces: readonly Piece[],
  { kind, formats }: Place,
  { from, to }: Pick<Line, 'from' | 'to'>,
  rows: readonly string[],
): Line[] {
  const broken: Piece[][] = [[]]
  for (const piece of pieces) {
    const [first, ...others] = typeof piece.insert === 'string' ? piece.insert.split('\n') : [piece.insert]
    if (first) broken.at(-1)?.push({ ...piece, insert: first })
    for (const insert of others) broken.push(insert ? [{ ...piece, insert }] : [])
  }
  // Further lines of a list item belong to it, but aren't items themselves.
  const { list: _, ...following } = formats
  return broken.flatMap((line, index) => {
    const at = { from: from + index, to: index === broken.length - 1 ? to : from + index }
    const words = kind === 'text' ? withLeadingBlanks(line, rows[at.from - 1]) : line
    return picturesAlone(words).map((own) => ({
      kind: typeof own[0]?.insert === 'object' ? 'media' : kind,
      pieces: own,
      formats: index === 0 ? formats : following,
      ...at,
    }))
  })
}

function picturesAlone(line: readonly Piece[]): (readonly Piece[])[] {
  const at = line.findIndex(({ insert }) => typeof insert === 'object')
  if (at < 0) return [line]
  const [before, picture, behind] = [line.slice(0, at), line.slice(at, at + 1), line.slice(at + 1)]
  const hasWords = (pieces: readonly Piece[]) => pieces.some(({ insert }) => insert !== ' ')
  return [...(hasWords(before) ? [before] : []), picture, ...(hasWords(behind) ? picturesAlone(behind) : [])]
}

/**
 * Restores leading spaces, which the parser drops. An export writes them as non-breaking spaces, which become normal ones here.
 */
function withLeadingBlanks(line: readonly Piece[], row = ''): readonly Piece[] {
  const [first, ...others] = line
  if (typeof first?.insert !== 'string') return line
  const words = first.insert.replace(/^\u00a0+/, (blanks) => ' '.repeat(blanks.length))
  return [{ ...first, insert: row.slice(0, row.search(/[^ \t]|$/)) + words }, ...others]
}
