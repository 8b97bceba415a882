/*
 * Toolbar button that lets the user choose a divider and then inserts it as an embed.
 */
import { MinusIcon } from '@phosphor-icons/react/Minus'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import type { EditButton } from './edit_button.ts'

export const dividerButton: EditButton = {
  id: 'divider',
  icon: ({ size }) => <MinusIcon size={size} weight="bold" />,
  label: () => S.divider,
  async onTap({ editor }) {
    const divider = await NavigationHelper.selectDivider()
    // Without a choice the text stays as it is.
    if (divider) await editor.insert({ divider })
  },
}
