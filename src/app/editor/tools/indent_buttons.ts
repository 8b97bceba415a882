/*
 * Two toolbar buttons that move the selected lines one step in or out. They pass relative steps,
 * so neither needs to know the current indent.
 */
import { TextIndentIcon } from '@phosphor-icons/react/TextIndent'
import { TextOutdentIcon } from '@phosphor-icons/react/TextOutdent'
import { useSignal } from '#app/layers/use_signal.ts'
import { S } from '#common/texts/s.ts'
import type { EditButton } from './edit_button.ts'

export const indentIncreaseButton: EditButton = {
  id: 'indentIncrease',
  icon: TextIndentIcon,
  label: () => S.editorIndentIncrease,
  onTap: ({ editor }) => editor.selected.format('indent', '+1'),
}

export const indentDecreaseButton: EditButton = {
  id: 'indentDecrease',
  icon: TextOutdentIcon,
  label: () => S.editorIndentDecrease,
  // Nothing can be taken away from lines without an indent, so the button is disabled there.
  useButtonState: ({ editor }) => ({ isDisabled: !useSignal(editor.selected.formats).indent }),
  onTap: ({ editor }) => editor.selected.format('indent', '-1'),
}
