import { TrashIcon } from '@phosphor-icons/react/Trash'
import { leavingDiariesProvider } from '#app/cards/leaving_diaries.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { searchDiaryProvider } from '#app/state/search/search_diary.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'

/** It only goes into the recycle bin, so nobody is asked. */
export const deleteEntry: CardAction = {
  icon: TrashIcon,
  title: () => S.delete,
  isDestructive: true,
  run: ({ diary, ref }) =>
    ref.notifier(leavingDiariesProvider).leave(diary.id, async () => {
      const isDeleted = await ref.notifier(homeDiaryListProvider).deleteDiary(diary)
      if (isDeleted) ref.notifier(searchDiaryProvider).removeDiaries([diary.id])
    }),
}
