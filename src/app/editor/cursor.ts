import type Quill from 'quill/core'
import { Range } from 'quill/core'

/** Returns the selection or the cursor's position. In an editor without focus, returns the last known one. */
export const cursorOf = (quill: Quill): Range => quill.getSelection() ?? quill.selection.savedRange

/** Moves the cursor without focusing the editor, so that no keyboard opens. */
export function moveCursor(quill: Quill, index: number): void {
  if (quill.hasFocus()) quill.setSelection(index, 0, 'silent')
  else quill.selection.savedRange = new Range(index, 0)
}
