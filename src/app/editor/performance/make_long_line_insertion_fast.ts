import type Quill from 'quill/core'
import { Delta, Op } from 'quill/core'
import type { TextLineBlot } from '#app/editor/text_line_blot.ts'
import { splitLongText } from './split_long_text.ts'

/**
 * A line with up to this many parts is inserted in Quill's own way. For each new part, Quill goes through all parts of the
 * line, which is too slow for long lines.
 */
const maxParts = 2

/**
 * Makes Quill insert lines with many parts fast: the line is inserted empty, and then all its parts at once. Long texts are
 * split by `splitLongText`.
 */
export function makeLongLineInsertionFast({ scroll }: Quill): void {
  const insertContents = scroll.insertContents.bind(scroll)
  scroll.insertContents = (index, contents) => {
    const { rest, long } = separateLongLines(contents)
    if (rest.ops.length > 0) insertContents(index, rest)
    const positions = long.map(({ at, parts }) => ({ position: scroll.line(index + at), parts }))
    const draft = scroll.create('block') as TextLineBlot
    for (const { position, parts } of positions) {
      const [line, offset] = position as [TextLineBlot, number]
      const [child, childOffset] = line.children.find(offset)
      const next = child?.split(childOffset)
      line.withoutAutoDirection(() => {
        for (const part of parts) {
          insertOperation(draft, part)
          if (draft.children.head) line.insertBefore(draft.children.head, next)
        }
      })
    }
    if (long.length > 0) scroll.optimize()
  }
}

function insertOperation(line: TextLineBlot, { insert = '', attributes = {} }: Op): void {
  if (typeof insert === 'string') line.insertAt(0, insert)
  else for (const [kind, value] of Object.entries(insert)) line.insertAt(0, kind, value)
  for (const [name, value] of Object.entries(attributes)) line.formatAt(0, Op.length({ insert }), name, value)
}

interface LongLine {
  /** Position at which the parts are inserted, after `rest` is in the document. */
  readonly at: number
  readonly parts: readonly Op[]
}

function separateLongLines({ ops }: Delta) {
  const rest = new Delta()
  const long: LongLine[] = []
  let at = 0
  let parts: Op[] = []
  const add = (operation: Op) => {
    rest.push(operation)
    at += Op.length(operation)
  }
  const finishLine = () => {
    if (parts.length > maxParts || parts.some(({ attributes }) => attributes?.chunk)) long.push({ at, parts })
    else parts.forEach(add)
    parts = []
  }
  for (const operation of ops) {
    const { insert, attributes } = operation
    if (typeof insert !== 'string') {
      parts.push(operation)
      continue
    }
    for (const [line, text] of insert.split('\n').entries()) {
      if (line > 0) {
        finishLine()
        add({ insert: '\n', attributes })
      }
      const chunks = splitLongText(text)
      const formats = chunks.length > 1 ? { chunk: true, ...attributes } : attributes
      for (const insert of chunks) parts.push({ insert, attributes: formats })
    }
  }
  finishLine()
  return { rest, long }
}
