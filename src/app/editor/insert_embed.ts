import type Quill from 'quill/core'
import { Delta } from 'quill/core'
import type { BodyInsert } from '#common/body/body_inserts.ts'
import { attributesRemovingFormats } from './attributes_removing_formats.ts'
import { cursorOf, moveCursor } from './cursor.ts'
import type { EmbedBlot } from './embed_blot.ts'
import { commitComposition, withoutEndingComposition } from './ime_composition.ts'

/**
 * Replaces the selection by a media group, link card or divider on its own line, and puts the cursor directly behind it.
 * Doesn't focus the editor, so that no keyboard opens.
 */
export async function insertBlockEmbed(
  quill: Quill,
  insert: Exclude<BodyInsert['insert'], string>,
): Promise<void> {
  await commitComposition(quill)
  const { index, length } = cursorOf(quill)
  // Removes the selection, because it would move the focus back to the editor.
  if (!quill.hasFocus()) getSelection()?.removeAllRanges()

  const [first, offset] = quill.getLine(index)
  const [last, lastOffset] = quill.getLine(index + length)
  const change = new Delta().retain(index).delete(length)
  if (first && offset > 0) change.insert('\n', first.formats())
  change.insert({ card: JSON.stringify({ insert }) })
  if (last && lastOffset < last.length() - 1) change.insert('\n')
  // The embed takes over the line break of the current line. Without its heading or list format, text that is typed behind the
  // embed is plain.
  else if (last) change.retain(1, attributesRemovingFormats([last.formats()]))
  quill.history.cutoff()
  quill.updateContents(change, 'user')
  quill.history.cutoff()

  moveCursor(quill, index + (offset > 0 ? 2 : 1))
  // Scrolls the cursor back into view. A new photo gets its height only when it is drawn, and can push the cursor out of view.
  requestAnimationFrame(() => quill.hasFocus() && quill.scrollSelectionIntoView())
}

/**
 * Inserts an embed below the current line while the user goes on writing, for example a photo that took long to upload. Cursor
 * and composition stay as they are.
 */
export async function insertEmbedBelowLine(
  quill: Quill,
  insert: Exclude<BodyInsert['insert'], string>,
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
      .retain(1, attributesRemovingFormats([formats]))
    quill.updateContents(change, 'api')
    return true
  })
  // The cursor is on an empty line. The embed can replace it, because there is no text to protect.
  if (!isBelow) await insertBlockEmbed(quill, insert)
}

/**
 * Replaces an embed that was edited in a sheet or on a page, or deletes it if there is no new one. Does nothing if the embed
 * was deleted meanwhile.
 */
export async function replaceBlockEmbed(quill: Quill, card: EmbedBlot, insert?: BodyInsert): Promise<void> {
  await commitComposition(quill)
  if (!quill.root.contains(card.domNode)) return
  const change = new Delta().retain(quill.getIndex(card)).delete(1)
  if (insert) change.insert({ card: JSON.stringify(insert) })
  quill.history.cutoff()
  quill.updateContents(change, 'user')
}
