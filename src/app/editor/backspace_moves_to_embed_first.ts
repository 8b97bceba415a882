import type Quill from 'quill/core'
import { Delta } from 'quill/core'
import { EmbedBlot } from './embed_blot.ts'
import { findEmbeds } from './embeds_on_own_line.ts'

/**
 * Backspace and Delete never join text and an embed on one line: the cursor first moves to the embed's line, and the next press
 * deletes the embed.
 */
export function backspaceMovesToEmbedFirst(quill: Quill): void {
  for (const [key, direction] of [
    ['Backspace', -1],
    ['Delete', 1],
  ] as const) {
    quill.keyboard.bindings[key]?.unshift({
      key,
      collapsed: true,
      handler: ({ index }: { index: number }) => handleKey(quill, index, direction),
    })
  }
}

/** Handles Backspace or Delete beside an embed. Returns whether Quill should handle the key as usual. */
function handleKey(quill: Quill, index: number, direction: 1 | -1): boolean {
  const [line, offset] = quill.getLine(index)
  if (!line) return true
  const isAtEdge = direction < 0 ? offset === 0 : offset === line.length() - 1
  const next = direction < 0 ? index - 1 : index
  if (!isAtEdge) {
    const [leaf] = quill.getLeaf(next + 1)
    if (!(leaf instanceof EmbedBlot) || quill.getIndex(leaf) !== next) return true
    quill.history.cutoff()
    quill.updateContents(new Delta().retain(next).delete(1), 'user')
    return false
  }
  const neighbour = direction < 0 ? line.prev : line.next
  if (!neighbour || [line, neighbour].every((one) => findEmbeds(one).length === 0)) return true
  const empty = [line, neighbour].find((one) => one.length() === 1)
  if (empty) quill.updateContents(new Delta().retain(quill.getIndex(empty)).delete(1), 'user')
  quill.setSelection(empty && direction > 0 ? index : index + direction, 0, 'user')
  return false
}
