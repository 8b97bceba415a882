import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import type { ChoiceAction } from './choice_action.ts'

export const shareEntries: ChoiceAction = {
  title: () => S.share,
  run: ({ ids }) => NavigationHelper.goShare(ids),
}
