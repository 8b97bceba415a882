import type Block from 'quill/blots/block'
import type Quill from 'quill/core'
import { Delta } from 'quill/core'

/** The editor looks for the place of every line anew, which only short texts can afford. */
const few = 20
const manyLetters = 1000

/** Long texts come in at once, whether they are pasted, undone or taken in from another device. */
export function insertLinesInBulk({ editor, scroll }: Quill): void {
  // After each change but a letter's it reads the whole text, and copied what it had read for each further line.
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
    let done = new Delta()
    const rest = new Delta()
    let at = 0
    let added = new Delta()
    let deleted = 0
    const putIn = () => {
      const length = added.length()
      if (isLong(added) && at < scroll.length()) {
        done = done.compose(editor.insertContents(at, added))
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
        putIn()
        rest.push(operation)
        at += Number(operation.retain)
      }
    }
    putIn()
    return done.compose(applyDelta(rest.chop()))
  }
}

const isLong = (added: Delta): boolean =>
  added.length() > manyLetters ||
  added.ops.reduce(
    (sum, { insert }) => sum + (typeof insert === 'string' ? insert.split('\n').length : 1),
    0,
  ) > few
