/*
 * Toolbar button that edits the link of the selected text in a dialog, which begins with the
 * present address or an empty field.
 */
import { LinkIcon } from '@phosphor-icons/react/Link'
import { addMissingProtocol } from '#app/device/external_link.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import { boldInsteadOfFilledIcon } from './bold_instead_of_filled_icon.tsx'
import type { EditButton } from './edit_button.ts'

export const linkButton: EditButton = {
  id: 'link',
  icon: boldInsteadOfFilledIcon(LinkIcon),
  label: () => S.editorLink,
  useButtonState: ({ editor }) => ({ isSet: useSignal(editor.selected.formats).link !== undefined }),
  async onTap({ editor: { selected } }) {
    const { link = '' } = selected.formats.peek()
    const typed = await NavigationHelper.showEditDialog({
      text: String(link),
      hint: S.linkAddress,
      look: 'name',
      // Empty text is accepted too, as it stands for no link.
      validate: (text) =>
        text === '' || addMissingProtocol(text) ? undefined : S.pleaseInputValidLinkAddress,
    })
    // Null means that the dialog was dismissed, which differs from an emptied field.
    if (typed !== null) await selected.link(addMissingProtocol(typed) ?? '')
  },
}
