import type Quill from 'quill/core'
import { Range } from 'quill/core'

/** The words that are selected, or the place of the cursor: in an editor without the focus, where it was last. */
export const cursorOf = (quill: Quill): Range => quill.getSelection() ?? quill.selection.savedRange

/** An editor without the focus doesn't get it by this, so that no keyboard comes up. */
export function moveCursor(quill: Quill, index: number): void {
  if (quill.hasFocus()) quill.setSelection(index, 0, 'silent')
  else quill.selection.savedRange = new Range(index, 0)
}
