import type Quill from 'quill/core'
import { Delta, Parchment, type Range } from 'quill/core'
import { attributesRemovingFormats, type Formats } from './attributes_removing_formats.ts'

/**
 * Pastes lines in place of `range`. Text before the cursor keeps its line format, also when several lines are pasted behind it.
 * If `isLastLinePlain`, the last pasted line loses the format of the line into which it was pasted.
 */
export function pasteLines(quill: Quill, range: Range, pasted: Delta, isLastLinePlain: boolean): void {
  const { index, length } = range
  const [first, firstOffset] = quill.getLine(index)
  const [last, lastOffset] = quill.getLine(index + length)
  // If there is nothing that can be pasted, the selection isn't deleted either.
  if (!first || !last || pasted.length() === 0) return
  const at = findLineBreak(pasted)
  const lines =
    at === undefined || firstOffset === 0
      ? pasted
      : pasted
          .slice(0, at)
          .insert('\n', first.formats())
          .concat(pasted.slice(at + 1))
  const change = new Delta().retain(index).concat(lines).delete(length)
  const isEnd = lastOffset === last.length() - 1
  if (at !== undefined && isEnd && isLastLinePlain)
    change.retain(1, attributesRemovingFormats([last.formats()]))
  quill.updateContents(change, 'user')
  quill.setSelection(index + pasted.length(), 0, 'silent')
  quill.scrollSelectionIntoView()
}

function findLineBreak({ ops }: Delta): number | undefined {
  let at = 0
  for (const { insert } of ops) {
    const place = typeof insert === 'string' ? insert.indexOf('\n') : -1
    if (place >= 0) return at + place
    at += typeof insert === 'string' ? insert.length : 1
  }
  return undefined
}

/** Pastes text with the formats at the cursor. In a heading only the first pasted line belongs to the heading. */
export function pasteText(quill: Quill, range: Range, text: string): void {
  const all = Object.entries(quill.getFormat(range.index))
  const isLineFormat = ([name]: [string, unknown]) => quill.scroll.query(name, Parchment.Scope.BLOCK) !== null
  const letterFormats = Object.fromEntries(all.filter((format) => !isLineFormat(format)))
  const { header, ...lineFormats }: Formats = Object.fromEntries(all.filter(isLineFormat))
  const pasted = new Delta()
  for (const [index, lineText] of text.split('\n').entries()) {
    if (index > 0) pasted.insert('\n', index === 1 && header ? { header } : lineFormats)
    pasted.insert(lineText, letterFormats)
  }
  pasteLines(quill, range, pasted, header !== undefined)
}
