import type { Insert } from '#common/body/insert.ts'
import { QuillDocumentHelper } from '#common/body/quill_document_helper.ts'

/** A paragraph, a heading, a point of a list; or a group of photographs, which has its line for itself. */
export interface BodyLine {
  readonly inserts: readonly Insert[]
  readonly format: Readonly<Record<string, unknown>>
  /** The place in the body of the break that ends the line. */
  readonly end: number
}

function linesOf(body: string): readonly BodyLine[] {
  const lines: BodyLine[] = []
  let end = 0
  QuillDocumentHelper.diaryToDocument(body).eachLine((line, format) => {
    end += line.length()
    lines.push({ inserts: line.ops as Insert[], format, end })
    end++
  })
  return lines
}

const known = new Map<string, readonly BodyLine[]>()
const mostKnown = 400

/** Read once for each text: an entry that comes again, or changes in something else, costs nothing. */
export function bodyLines(body: string): readonly BodyLine[] {
  const lines = known.get(body) ?? linesOf(body)
  // What was drawn last is forgotten last.
  known.delete(body)
  known.set(body, lines)
  if (known.size > mostKnown) known.delete(known.keys().next().value ?? '')
  return lines
}

/** What a card shows of a body: without the blank lines on which a pen came to rest after the last word. */
export function shownLines(body: string): readonly BodyLine[] {
  const lines = bodyLines(body)
  return lines.slice(0, lines.findLastIndex(isSeen) + 1)
}

/** A point of a list has its sign, also without a word. */
const isSeen = ({ inserts, format }: BodyLine): boolean =>
  Boolean(format.list) || inserts.some(({ insert }) => typeof insert !== 'string' || insert.trim() !== '')

/** Whether there is anything to see in a body. */
export const hasLines = (body: string): boolean => shownLines(body).length > 0
