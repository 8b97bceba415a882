import { isSealed } from '#app/cards/is_sealed.ts'
import { provider } from '#app/providers/provider.ts'
import { diaryCardTypeProvider, diaryCellProvider } from '#app/state/entries/list_providers.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { type Floor, floorsOf } from '#common/records/comments/floors.ts'
import type { DiaryCardType } from '#common/records/entries/diary_card_type.ts'

/** An entry's comments in the order that the person likes. */
export const diaryCommentProvider = provider<readonly Floor[]>(
  'diaryCommentProvider',
  (ref) =>
    floorsOf(
      ref.watch(diaryCellProvider).comments,
      ref.watch(diaryConfigStateProvider).commentOrderByTimeLine,
    ),
  { autoDispose: true },
)

/** Cards that only give a glance, and the page of a single entry, which has its own list of comments. */
const withoutComments: readonly DiaryCardType[] = ['detailCard', 'magazineCard', 'newsCard', 'randomReview']

/** Where a card shows its entry's comments: on itself, or behind it along an axis. */
export const shownCommentsProvider = provider<'none' | 'index' | 'timeline'>(
  'shownCommentsProvider',
  (ref) => {
    const { showCommentFollowDiary, timeLineComment } = ref.watch(diaryConfigStateProvider)
    const type = ref.watch(diaryCardTypeProvider)
    const diary = ref.watch(diaryCellProvider)
    const hasRoom = !withoutComments.includes(type) && !isSealed(diary)
    if (!showCommentFollowDiary || diary.comments.length === 0 || !hasRoom) return 'none'
    // Without paper of its own a card has no edge at which an axis could begin.
    return timeLineComment && type !== 'expandedCard' ? 'timeline' : 'index'
  },
  { autoDispose: true },
)
