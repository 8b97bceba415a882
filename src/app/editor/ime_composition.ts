import { bubbleFormats } from 'quill/blots/block'
import type Quill from 'quill/core'
import { Delta, Op, Parchment } from 'quill/core'
import { sleep } from '#common/time/sleep.ts'
import { cursorOf } from './cursor.ts'

/** Ends an IME composition and keeps its text. Must run before a line is changed in which the user is composing. */
export async function commitComposition(quill: Quill): Promise<void> {
  if (!quill.composition.isComposing) return
  quill.root.blur()
  quill.root.focus({ preventScroll: true })
  await sleep()
}

/** Runs a task once Quill has finished the current change and no composition is running. */
export function runAfterComposition(quill: Quill, task: () => void): void {
  queueMicrotask(() => {
    if (quill.composition.isComposing)
      quill.emitter.once('composition-end', () => runAfterComposition(quill, task))
    else task()
  })
}

/**
 * Changes lines other than the one in which the user is composing, without ending the composition. The document first takes in
 * the letters composed so far.
 */
export function withoutEndingComposition<Result>(quill: Quill, change: () => Result): Result {
  const { scroll, composition } = quill
  const line = getSelection()?.anchorNode?.parentElement
  if (!composition.isComposing || !line) return change()
  // Ignores insertions of a node that is already in the requested place. Quill does that with text nodes, and the browser would
  // end the composition.
  line.insertBefore = <T extends Node>(node: T, next: Node | null): T => {
    const isThere = node.parentNode === line && node.nextSibling === next
    if (!isThere) Node.prototype.insertBefore.call(line, node, next)
    return node
  }
  scroll.batchEnd()
  scroll.update()
  Reflect.deleteProperty(line, 'insertBefore')
  const result = change()
  scroll.batchStart()
  return result
}

export function affectsCursorLine(quill: Quill, { ops }: Delta): boolean {
  const { index } = cursorOf(quill)
  const [line, offset] = quill.getLine(index)
  const start = index - offset
  const end = start + (line?.length() ?? 1) - 1
  let at = 0
  return ops.some((operation) => {
    const isUnchanged = operation.retain !== undefined && !operation.attributes
    const from = at
    if (operation.insert === undefined) at += Op.length(operation)
    return !isUnchanged && from <= end && at >= start
  })
}

/**
 * Returns the document as it is on the screen: with the letters that are still being composed, and without ending the
 * composition.
 */
export function contentsWithComposition(quill: Quill): Delta {
  const document = quill.getContents()
  const node = getSelection()?.anchorNode
  if (!quill.composition.isComposing || !node) return document
  let line = quill.scroll.find(node, true)
  while (line && line.parent !== quill.scroll) line = line.parent
  if (!line) return document

  const start = quill.getIndex(line)
  const { ops } = document.slice(start, start + line.length() - 1)
  const old = ops.map(({ insert }) => (typeof insert === 'string' ? insert : '\ufffc')).join('')
  const now = textOf(line.domNode)
  let head = 0
  while (head < old.length && old[head] === now[head]) head++
  let tail = 0
  while (tail < old.length - head && tail < now.length - head && old.at(-1 - tail) === now.at(-1 - tail))
    tail++
  const composed = now.slice(head, now.length - tail)
  const shown = document.compose(
    new Delta()
      .retain(start + head)
      .insert(
        composed,
        Object.fromEntries(
          Object.entries(bubbleFormats(quill.scroll.find(node, true))).filter(
            ([name]) => !quill.scroll.query(name, Parchment.Scope.BLOCK),
          ),
        ),
      )
      .delete(old.length - head - tail),
  )
  return shown.reduce(addOnOwnLine, new Delta())
}

/** `keepEmbedsOnOwnLine` waits for the end of the composition, so the line breaks beside embeds are added here. */
function addOnOwnLine(document: Delta, operation: Op): Delta {
  const [before, next] = [document.ops.at(-1)?.insert, operation.insert]
  const isOnOwnLine =
    typeof before === 'string'
      ? typeof next === 'string' || before.endsWith('\n')
      : before === undefined || (typeof next === 'string' && next.startsWith('\n'))
  return (isOnOwnLine ? document : document.insert('\n')).push(operation)
}

function textOf(node: Node): string {
  if (node instanceof Text) return node.data.replaceAll('\ufeff', '')
  if (node instanceof HTMLElement && node.contentEditable === 'false') return '\ufffc'
  return Array.from(node.childNodes, textOf).join('')
}
