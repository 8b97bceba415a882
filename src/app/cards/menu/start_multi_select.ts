import { ListChecksIcon } from '@phosphor-icons/react/ListChecks'
import { diarySelectorProvider } from '#app/state/selection/diary_selector.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'

export const startMultiSelect: CardAction = {
  icon: ListChecksIcon,
  title: () => S.multiSelect,
  isAvailable: ({ type }) => type === 'home' || type === 'search',
  run: ({ type, ref }) => ref.notifier(diarySelectorProvider).startSelect(type),
}
