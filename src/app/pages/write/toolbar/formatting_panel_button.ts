/*
 * Toolbar button that switches the formatting panel. It watches and toggles one shared flag, so it
 * also stops showing as set when adding media below the text hides the panel.
 */
import { TextAaIcon } from '@phosphor-icons/react/TextAa'
import type { EditButton } from '#app/editor/tools/edit_button.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { editShowRichEditorButtonsProvider } from '#app/state/toolbar/format_buttons_visible.ts'
import { S } from '#common/texts/s.ts'

export const formattingPanelButton: EditButton = {
  id: 'fontStyle',
  icon: TextAaIcon,
  label: () => S.editToolbarRichTextButton,
  useButtonState: () => ({ isSet: useWatch(editShowRichEditorButtonsProvider) }),
  onTap: ({ ref }) => ref.notifier(editShowRichEditorButtonsProvider).toggle(),
}
