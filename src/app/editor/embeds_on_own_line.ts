import type Quill from 'quill/core'
import { Delta, type Parchment } from 'quill/core'
import { Card } from './card.ts'

/** The browser finds them at once, also in a line of thousands of pieces. */
export const findEmbeds = ({ domNode, scroll }: Parchment.Blot): Card[] =>
  Array.from((domNode as Element).getElementsByClassName(Card.className), (node) => scroll.find(node) as Card)

/** An embed has its line for itself: what is written or pasted beside it gets another one. */
export function keepEmbedsOnOwnLine(quill: Quill): void {
  let waiting: Delta | undefined
  // Only when the editor is through with the change, and never within a composition.
  const soon = () =>
    queueMicrotask(() => {
      if (!waiting || quill.composition.isComposing) return
      const change = waiting
      waiting = undefined
      settle(quill, change)
    })
  quill.on('text-change', (change, _, source) => {
    // Undo and redo bring the line breaks themselves.
    const { ignoreChange } = quill.history as unknown as { ignoreChange: boolean }
    if (source !== 'user' || ignoreChange) return
    waiting = waiting?.compose(change) ?? change
    soon()
  })
  quill.emitter.on('composition-end', soon)
}

function settle(quill: Quill, change: Delta): void {
  const touched = touchedBy(change)
  if (!touched) return
  const breaks = new Delta()
  let done = 0
  let next = touched.from - quill.getLine(touched.from)[1]
  for (const line of quill.getLines(touched.from, Math.max(1, touched.to - touched.from))) {
    const start = next
    next += line.length()
    const places = findEmbeds(line).flatMap((card) => {
      const place = start + card.offset(line)
      return [place, place + 1]
    })
    for (const place of places) {
      if (place <= start || place >= next - 1 || place === done) continue
      breaks.retain(place - done).insert('\n')
      done = place
    }
  }
  if (breaks.ops.length === 0) return
  const range = quill.hasFocus() ? quill.getSelection() : null
  // Written before an embed, the cursor stays with the words.
  const isBehindWords = range !== null && !(quill.getLeaf(range.index)[0] instanceof Card)
  quill.updateContents(breaks, 'user')
  if (range) quill.setSelection(breaks.transformPosition(range.index, isBehindWords), 0, 'silent')
}

/** The stretch of the new document that a change has written or formatted. */
function touchedBy(change: Delta): { readonly from: number; readonly to: number } | undefined {
  let at = 0
  let from = Number.POSITIVE_INFINITY
  let to = 0
  for (const { insert, retain, attributes } of change.ops) {
    const length = typeof insert === 'string' ? insert.length : insert ? 1 : Number(retain ?? 0)
    if (!retain || attributes) from = Math.min(from, at)
    at += length
    if (!retain || attributes) to = Math.max(to, at)
  }
  return from === Number.POSITIVE_INFINITY ? undefined : { from, to }
}
