/*
 * Toolbar button that lets the user fill in a link card and inserts it as an embed.
 */
import { BrowserIcon } from '@phosphor-icons/react/Browser'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { SuperLinkData } from '#common/records/links/super_link_data.ts'
import { S } from '#common/texts/s.ts'
import { boldInsteadOfFilledIcon } from './bold_instead_of_filled_icon.tsx'
import type { EditButton } from './edit_button.ts'

export const linkCardButton: EditButton = {
  id: 'superLink',
  icon: boldInsteadOfFilledIcon(BrowserIcon),
  label: () => S.editorSuperLink,
  async onTap({ editor }) {
    const link = await NavigationHelper.editSuperLink()
    // The embed holds the card as JSON text, not as an object. Without a result nothing is
    // inserted.
    if (link) await editor.insert({ 'super-link': SuperLinkData.toJsonText(link) })
  },
}
