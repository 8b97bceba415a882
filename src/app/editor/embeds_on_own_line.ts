import type Quill from 'quill/core'
import { Delta, type Parchment } from 'quill/core'
import { EmbedBlot } from './embed_blot.ts'
import { runAfterComposition } from './ime_composition.ts'

/**
 * Returns the embeds in a line or another part of the document. Uses the browser's index of class names, which is fast even in
 * a line with thousands of parts.
 */
export const findEmbeds = ({ domNode, scroll }: Parchment.Blot): EmbedBlot[] =>
  Array.from(
    (domNode as Element).getElementsByClassName(EmbedBlot.className),
    (node) => scroll.find(node) as EmbedBlot,
  )

/** Keeps each embed on a line of its own: text that is written or pasted beside it moves to another line. */
export function keepEmbedsOnOwnLine(quill: Quill): void {
  let pendingChange: Delta | undefined
  quill.on('text-change', (change, _, source) => {
    // Ignores undo and redo, because they restore the line breaks beside embeds themselves.
    const { ignoreChange } = quill.history as unknown as { ignoreChange: boolean }
    if (source !== 'user' || ignoreChange) return
    pendingChange = pendingChange?.compose(change) ?? change
    runAfterComposition(quill, () => {
      const changes = pendingChange
      pendingChange = undefined
      if (changes) insertLineBreaks(quill, changes)
    })
  })
}

function insertLineBreaks(quill: Quill, change: Delta): void {
  const changed = changedRange(change)
  if (!changed) return
  const breaks = new Delta()
  let lastBreak = 0
  let nextStart = changed.from - quill.getLine(changed.from)[1]
  for (const line of quill.getLines(changed.from, Math.max(1, changed.to - changed.from))) {
    const start = nextStart
    nextStart += line.length()
    const positions = findEmbeds(line).flatMap((card) => {
      const position = start + card.offset(line)
      return [position, position + 1]
    })
    for (const position of positions) {
      if (position <= start || position >= nextStart - 1 || position === lastBreak) continue
      breaks.retain(position - lastBreak).insert('\n')
      lastBreak = position
    }
  }
  if (breaks.ops.length === 0) return
  const range = quill.hasFocus() ? quill.getSelection() : null
  // If the user was typing before an embed, the cursor stays with the typed text.
  const isBehindText = range !== null && !(quill.getLeaf(range.index)[0] instanceof EmbedBlot)
  quill.updateContents(breaks, 'user')
  if (range) quill.setSelection(breaks.transformPosition(range.index, isBehindText), 0, 'silent')
}

/** Returns the range that a change has inserted or formatted, as positions in the new document. */
function changedRange(change: Delta): { readonly from: number; readonly to: number } | undefined {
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
