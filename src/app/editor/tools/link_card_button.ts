import { BrowserIcon } from '@phosphor-icons/react/Browser'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { SuperLinkData } from '#common/records/links/super_link_data.ts'
import { S } from '#common/texts/s.ts'
import type { EditButton } from './edit_button.ts'
import { outlineIcon } from './outline_icon.tsx'

export const linkCardButton: EditButton = {
  id: 'superLink',
  icon: outlineIcon(BrowserIcon),
  label: () => S.editorSuperLink,
  async onTap({ editor }) {
    const link = await NavigationHelper.editSuperLink()
    if (link) await editor.insert({ 'super-link': SuperLinkData.toJsonText(link) })
  },
}
