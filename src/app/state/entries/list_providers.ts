import { provider, scopedValue } from '#app/providers/provider.ts'
import { diaryCardProvider } from '#app/state/preferences/diary_config_state.ts'
import type { Comment } from '#common/records/comments/comment.ts'
import type { DiariesType } from '#common/records/entries/diaries_type.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryCardType } from '#common/records/entries/diary_card_type.ts'

/** What a list tells its cells: each stands in a scope with these values, so that no card has to hand them on. */
export const diariesTypeProvider = provider<DiariesType>('diaryListPageProvider', () => 'home', {
  autoDispose: true,
})
export const diaryCellProvider = scopedValue<Diary>('diaryCellProvider')
export const diaryCommentCellProvider = scopedValue<Comment>('diaryCommentCellProvider')
export const commonDiaryListProvider = scopedValue<readonly Diary[]>('commonDiaryListProvider')

/** The person's choice, unless the list has a look of its own. */
export const diaryCardTypeProvider = provider<DiaryCardType>(
  'diaryCardTypeProvider',
  (ref) => ref.watch(diaryCardProvider),
  { autoDispose: true },
)
