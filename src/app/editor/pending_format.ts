import Cursor from 'quill/blots/cursor'
import type Quill from 'quill/core'

/**
 * Holds a format that was chosen for the next letters: an invisible character has it until something is typed. Quill assumes
 * that the text is typed behind this character. If it was typed before it, Quill would put the cursor in the wrong place.
 */
export class PendingFormat extends Cursor {
  override restore(): ReturnType<Cursor['restore']> {
    const { textNode } = this
    const selection = getSelection()
    const typedBefore = textNode.data.indexOf(Cursor.CONTENTS)
    if (typedBefore > 0 && selection?.anchorNode === textNode && !this.selection.composing && this.parent) {
      const offset = selection.anchorOffset
      textNode.data = Cursor.CONTENTS + textNode.data.replaceAll(Cursor.CONTENTS, '')
      selection.collapse(textNode, offset > typedBefore ? offset : offset + 1)
    }
    return super.restore()
  }
}

/**
 * Sets the cursor behind a composed word at once. Quill does it a moment later, when the keyboard may already have written
 * more.
 */
export function endPendingFormatWithComposition({ emitter, selection }: Quill): void {
  emitter.on('composition-before-end', () => {
    selection.composing = false
    const range = selection.cursor.restore()
    selection.composing = true
    if (range) selection.setNativeRange(range.startNode, range.startOffset)
  })
}
