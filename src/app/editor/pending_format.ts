import Cursor from 'quill/blots/cursor'
import type Quill from 'quill/core'

/**
 * Where the next letters get the look that was just chosen for them: an invisible letter stands there until then. The
 * editor takes for granted that they come behind it, and put the cursor before them when they didn't.
 */
export class PendingFormat extends Cursor {
  override restore(): ReturnType<Cursor['restore']> {
    const { textNode } = this
    const selection = getSelection()
    const written = textNode.data.indexOf(Cursor.CONTENTS)
    if (written > 0 && selection?.anchorNode === textNode && !this.selection.composing && this.parent) {
      const offset = selection.anchorOffset
      textNode.data = Cursor.CONTENTS + textNode.data.replaceAll(Cursor.CONTENTS, '')
      selection.collapse(textNode, offset > written ? offset : offset + 1)
    }
    return super.restore()
  }
}

/** The editor would put the cursor behind a composed word a moment later, and by then a keyboard has written on. */
export function endPendingFormatNow({ emitter, selection }: Quill): void {
  emitter.on('composition-before-end', () => {
    selection.composing = false
    const range = selection.cursor.restore()
    selection.composing = true
    if (range) selection.setNativeRange(range.startNode, range.startOffset)
  })
}
