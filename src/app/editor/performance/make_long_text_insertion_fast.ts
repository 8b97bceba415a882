import type Block from 'quill/blots/block'
import type Quill from 'quill/core'
import { Delta } from 'quill/core'

/**
 * Texts up to this size are inserted in Quill's own way. For each line, Quill searches the position from the start of the
 * document, which is too slow for long texts.
 */
const maxLines = 20
const maxLetters = 1000

/** Makes Quill insert long texts fast, whether they are pasted, restored by undo or merged from another device. */
export function makeLongTextInsertionFast({ editor, scroll }: Quill): void {
  // Quill reads the whole document after most changes. Its own `getDelta` copies the result again for each line.
  editor.getDelta = () => {
    const text = new Delta()
    for (const line of scroll.lines()) {
      const [first, ...others] = (line as Block).delta().ops
      if (first) text.push(first)
      for (const operation of others) text.ops.push(operation)
    }
    return text
  }
  const applyDelta = editor.applyDelta.bind(editor)
  editor.applyDelta = (change) => {
    let applied = new Delta()
    const rest = new Delta()
    let at = 0
    let added = new Delta()
    let deleted = 0
    const flush = () => {
      const length = added.length()
      if (isLong(added) && at < scroll.length()) {
        applied = applied.compose(editor.insertContents(at, added))
        rest.retain(length)
        at += length
      } else for (const operation of added.ops) rest.push(operation)
      rest.delete(deleted)
      at += deleted
      added = new Delta()
      deleted = 0
    }
    for (const operation of change.ops) {
      if (operation.insert !== undefined) added.push(operation)
      else if (operation.delete !== undefined) deleted += operation.delete
      else {
        flush()
        rest.push(operation)
        at += Number(operation.retain)
      }
    }
    flush()
    return applied.compose(applyDelta(rest.chop()))
  }
}

const isLong = (added: Delta): boolean =>
  added.length() > maxLetters ||
  added.ops.reduce(
    (sum, { insert }) => sum + (typeof insert === 'string' ? insert.split('\n').length : 1),
    0,
  ) > maxLines
