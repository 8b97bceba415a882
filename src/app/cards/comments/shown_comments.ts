import { provider } from '#app/providers/provider.ts'
import { diariesTypeProvider, diaryCellProvider } from '#app/state/entries/list_providers.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { type Floor, floorsOf } from '#common/records/comments/floors.ts'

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

/** Where a card shows its entry's comments: on itself, or behind it along an axis. */
export const shownCommentsProvider = provider<'none' | 'index' | 'timeline'>(
  'shownCommentsProvider',
  (ref) => {
    const { showCommentFollowDiary, timeLineComment } = ref.watch(diaryConfigStateProvider)
    const hasComments = ref.watch(diaryCellProvider).comments.length > 0
    // The page of a single entry has its own list of them.
    if (!showCommentFollowDiary || !hasComments || ref.watch(diariesTypeProvider) === 'detail') return 'none'
    return timeLineComment ? 'timeline' : 'index'
  },
  { autoDispose: true },
)
