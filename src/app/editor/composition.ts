import { bubbleFormats } from 'quill/blots/block'
import type Quill from 'quill/core'
import { Delta, type Op } from 'quill/core'

/** Ends a composition and keeps its words: nothing may change the document while letters are being composed. */
export async function settled(quill: Quill): Promise<void> {
  if (!quill.composition.isComposing) return
  quill.root.blur()
  quill.root.focus({ preventScroll: true })
  await new Promise((done) => setTimeout(done))
}

/** The document as it is seen: with the letters that are still being composed, and without touching them. */
export function contentsNow(quill: Quill): Delta {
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
      .insert(composed, bubbleFormats(quill.scroll.find(node, true)))
      .delete(old.length - head - tail),
  )
  return shown.reduce(addOnLineOfItsOwn, new Delta())
}

/** Letters that are composed beside an embed get their own line only when they are done. */
function addOnLineOfItsOwn(document: Delta, operation: Op): Delta {
  const [before, next] = [document.ops.at(-1)?.insert, operation.insert]
  const isApart =
    typeof before === 'string'
      ? typeof next === 'string' || before.endsWith('\n')
      : before === undefined || (typeof next === 'string' && next.startsWith('\n'))
  return (isApart ? document : document.insert('\n')).push(operation)
}

function textOf(node: Node): string {
  if (node instanceof Text) return node.data.replaceAll('\ufeff', '')
  if (node instanceof HTMLElement && node.contentEditable === 'false') return '\ufffc'
  return Array.from(node.childNodes, textOf).join('')
}
