import type Quill from 'quill/core'
import { Delta, type Parchment } from 'quill/core'
import { Card } from './card.ts'

/** Uses the browser's index of class names, which is fast even in a line with thousands of parts. */
export const findEmbeds = ({ domNode, scroll }: Parchment.Blot): Card[] =>
  Array.from((domNode as Element).getElementsByClassName(Card.className), (node) => scroll.find(node) as Card)

/** Keeps each embed on a line of its own: text that is written or pasted beside it moves to another line. */
export function keepEmbedsOnOwnLine(quill: Quill): void {
  let waiting: Delta | undefined
  // Waits until Quill has finished the change, and until no composition is running.
  const soon = () =>
    queueMicrotask(() => {
      if (!waiting || quill.composition.isComposing) return
      const change = waiting
      waiting = undefined
      settle(quill, change)
    })
  quill.on('text-change', (change, _, source) => {
    // Undo and redo restore the line breaks themselves.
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
  // If the user was typing before an embed, the cursor stays with the typed text.
  const isBehindWords = range !== null && !(quill.getLeaf(range.index)[0] instanceof Card)
  quill.updateContents(breaks, 'user')
  if (range) quill.setSelection(breaks.transformPosition(range.index, isBehindWords), 0, 'silent')
}

/** Returns the range of the new document that a change has inserted or formatted. */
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
