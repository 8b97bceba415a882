/*
 * Toolbar button that removes the formats of the selected text, without any state of its own.
 */
import { EraserIcon } from '@phosphor-icons/react/Eraser'
import { S } from '#common/texts/s.ts'
import type { EditButton } from './edit_button.ts'

export const clearFormatsButton: EditButton = {
  id: 'clear',
  icon: EraserIcon,
  label: () => S.editorClear,
  onTap: ({ editor }) => editor.selected.clearFormats(),
}
