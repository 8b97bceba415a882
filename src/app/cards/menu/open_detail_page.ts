import { BookOpenIcon } from '@phosphor-icons/react/BookOpen'
import { diaryDetailProvider } from '#app/state/detail/current_entry_and_neighbours.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'

/** Opens the page of a single entry. Only the menu in the random review offers this. */
export const openDetailPage: CardAction = {
  icon: BookOpenIcon,
  title: () => S.viewDetail,
  isAvailable: ({ type }) => type === 'review',
  run: ({ diary, type, ref }) => ref.notifier(diaryDetailProvider).initDiary(diary, type),
}
