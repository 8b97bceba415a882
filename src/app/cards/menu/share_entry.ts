import { ExportIcon } from '@phosphor-icons/react/Export'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'

export const shareEntry: CardAction = {
  icon: ExportIcon,
  title: () => S.share,
  run: ({ diary }) => NavigationHelper.goShare([diary.id]),
}
