import type { BodyInsert } from '#common/body/body_inserts.ts'
import { QuillDocumentHelper } from '#common/body/text_and_media_in_body.ts'

/** A line of an entry's body: a paragraph, a heading or a list item. A group of photos has a line of its own. */
export interface BodyLine {
  readonly inserts: readonly BodyInsert[]
  readonly format: Readonly<Record<string, unknown>>
  /** Position in the body of the line break that ends the line. */
  readonly end: number
}

function parseLines(body: string): readonly BodyLine[] {
  const lines: BodyLine[] = []
  let end = 0
  QuillDocumentHelper.diaryToDocument(body).eachLine((line, format) => {
    end += line.length()
    lines.push({ inserts: line.ops as BodyInsert[], format, end })
    end++
  })
  return lines
}

const cache = new Map<string, readonly BodyLine[]>()
const maxCached = 400

/** Returns a body's lines. Each text is only parsed once, so an entry that is shown again costs nothing. */
export function bodyLines(body: string): readonly BodyLine[] {
  const lines = cache.get(body) ?? parseLines(body)
  // Moves the text to the end of the cache, so that it is removed last.
  cache.delete(body)
  cache.set(body, lines)
  if (cache.size > maxCached) cache.delete(cache.keys().next().value ?? '')
  return lines
}

/** Returns the lines that a card shows: all but the blank lines at the end. */
export function linesWithoutBlankEnd(body: string): readonly BodyLine[] {
  const lines = bodyLines(body)
  return lines.slice(0, lines.findLastIndex(isVisible) + 1)
}

/** A list item is visible even without text, because it has a marker. */
const isVisible = ({ inserts, format }: BodyLine): boolean =>
  Boolean(format.list) || inserts.some(({ insert }) => typeof insert !== 'string' || insert.trim() !== '')

/** Whether an entry's body contains anything visible. */
export const hasVisibleLines = (body: string): boolean => linesWithoutBlankEnd(body).length > 0
