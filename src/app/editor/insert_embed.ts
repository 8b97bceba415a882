import type Quill from 'quill/core'
import { Delta } from 'quill/core'
import type { Insert } from '#common/body/insert.ts'
import type { Card } from './card.ts'
import { commitComposition, withoutEndingComposition } from './composition.ts'
import { cursorOf, moveCursor } from './cursor.ts'
import { withoutFormats } from './without_formats.ts'

/**
 * The one way for groups, link cards and dividers into the text: on a line of their own, in the place of the selection,
 * and the cursor right behind them. An editor without the focus doesn't get it, so that no keyboard comes up.
 */
export async function insertBlockEmbed(
  quill: Quill,
  insert: Exclude<Insert['insert'], string>,
): Promise<void> {
  await commitComposition(quill)
  const { index, length } = cursorOf(quill)
  // A selection that is left in the text would take the focus back.
  if (!quill.hasFocus()) getSelection()?.removeAllRanges()

  const [first, before] = quill.getLine(index)
  const [last, behind] = quill.getLine(index + length)
  const change = new Delta().retain(index).delete(length)
  if (first && before > 0) change.insert('\n', first.formats())
  change.insert({ card: JSON.stringify({ insert }) })
  if (last && behind < last.length() - 1) change.insert('\n')
  // It takes the end of a heading's line or of a list's for its own, and what is written behind it is neither.
  else if (last) change.retain(1, withoutFormats([last.formats()]))
  quill.history.cutoff()
  quill.updateContents(change, 'user')
  quill.history.cutoff()

  moveCursor(quill, index + (before > 0 ? 2 : 1))
  // A photograph pushes the cursor down as soon as it is drawn.
  requestAnimationFrame(() => quill.hasFocus() && quill.scrollSelectionIntoView())
}

/**
 * For what comes while somebody writes on, as a photo that took its time: it goes below their line and parts no words. The
 * cursor stays where it is, also in letters that are still being composed.
 */
export async function insertBelowLine(
  quill: Quill,
  insert: Exclude<Insert['insert'], string>,
): Promise<void> {
  const isBelow = withoutEndingComposition(quill, () => {
    const { index } = cursorOf(quill)
    const [line, offset] = quill.getLine(index)
    if (!line || line.length() === 1) return false
    const formats = line.formats()
    const change = new Delta()
      .retain(index - offset + line.length() - 1)
      .insert('\n', formats)
      .insert({ card: JSON.stringify({ insert }) })
      .retain(1, withoutFormats([formats]))
    quill.updateContents(change, 'api')
    return true
  })
  // An empty line has no words to part.
  if (!isBelow) await insertBlockEmbed(quill, insert)
}

/**
 * Puts another embed in the place of one that was changed beside the text, or takes it away. The cursor stays where it
 * was; what is gone meanwhile stays gone.
 */
export async function replaceBlockEmbed(quill: Quill, card: Card, insert?: Insert): Promise<void> {
  await commitComposition(quill)
  if (!quill.root.contains(card.domNode)) return
  const change = new Delta().retain(quill.getIndex(card)).delete(1)
  if (insert) change.insert({ card: JSON.stringify(insert) })
  quill.history.cutoff()
  quill.updateContents(change, 'user')
}
