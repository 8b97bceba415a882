import type Quill from 'quill/core'
import { Delta, Op } from 'quill/core'
import type { Line } from './line.ts'
import { splitForLayout } from './split_for_layout.ts'

/**
 * Most parts that a line may have to be inserted in Quill's own way, which goes through all parts of the line for each new one.
 */
const few = 2

/**
 * Makes Quill insert lines with many parts fast: the line is inserted empty, and then all its parts at once. Long texts are
 * split by `splitForLayout`.
 */
export function buildLinesInBulk({ scroll }: Quill): void {
  const insertContents = scroll.insertContents.bind(scroll)
  scroll.insertContents = (index, contents) => {
    const { rest, long } = withoutLongLines(contents)
    if (rest.ops.length > 0) insertContents(index, rest)
    const places = long.map(({ at, pieces }) => ({ place: scroll.line(index + at), pieces }))
    const draft = scroll.create('block') as Line
    for (const { place, pieces } of places) {
      const [line, offset] = place as [Line, number]
      const [child, within] = line.children.find(offset)
      const next = child?.split(within)
      line.whileUndirected(() => {
        for (const piece of pieces) {
          write(draft, piece)
          if (draft.children.head) line.insertBefore(draft.children.head, next)
        }
      })
    }
    if (long.length > 0) scroll.optimize()
  }
}

function write(line: Line, { insert = '', attributes = {} }: Op): void {
  if (typeof insert === 'string') line.insertAt(0, insert)
  else for (const [kind, value] of Object.entries(insert)) line.insertAt(0, kind, value)
  for (const [name, value] of Object.entries(attributes)) line.formatAt(0, Op.length({ insert }), name, value)
}

interface LongLine {
  /** Position in `rest`. */
  readonly at: number
  readonly pieces: readonly Op[]
}

function withoutLongLines({ ops }: Delta) {
  const rest = new Delta()
  const long: LongLine[] = []
  let at = 0
  let pieces: Op[] = []
  const add = (operation: Op) => {
    rest.push(operation)
    at += Op.length(operation)
  }
  const addPieces = () => {
    if (pieces.length > few || pieces.some(({ attributes }) => attributes?.stretch)) long.push({ at, pieces })
    else pieces.forEach(add)
    pieces = []
  }
  for (const operation of ops) {
    const { insert, attributes } = operation
    if (typeof insert !== 'string') {
      pieces.push(operation)
      continue
    }
    for (const [line, words] of insert.split('\n').entries()) {
      if (line > 0) {
        addPieces()
        add({ insert: '\n', attributes })
      }
      const stretches = splitForLayout(words)
      const look = stretches.length > 1 ? { stretch: true, ...attributes } : attributes
      for (const insert of stretches) pieces.push({ insert, attributes: look })
    }
  }
  addPieces()
  return { rest, long }
}
