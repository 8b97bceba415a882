import { isSealed } from '#app/cards/is_sealed.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { type Floor, floorsOf } from '#common/records/comments/floors.ts'
import type { DiaryCardType } from '#common/records/entries/diary_card_type.ts'

/** Cards that only give a glance, and the page of a single entry, which has its own list of comments. */
const withoutComments: readonly DiaryCardType[] = ['detailCard', 'magazineCard', 'newsCard', 'randomReview']

/**
 * The comments that a card shows in this place, on itself or behind it along an axis, in the order that the person likes.
 */
export function useVisibleComments(place: 'index' | 'timeline'): readonly Floor[] {
  const { cardType, diary, showComment } = useCard()
  const isUsual = useWatch(diaryConfigStateProvider, (config) => config.showCommentFollowDiary)
  const isWanted = showComment ?? isUsual
  const isTimeline = useWatch(diaryConfigStateProvider, (config) => config.timeLineComment)
  const isOldestFirst = useWatch(diaryConfigStateProvider, (config) => config.commentOrderByTimeLine)
  const hasRoom = !withoutComments.includes(cardType) && !isSealed(diary)
  // Without paper of its own a card has no edge at which an axis could begin.
  const own = isTimeline && cardType !== 'expandedCard' ? 'timeline' : 'index'
  return isWanted && hasRoom && place === own ? floorsOf(diary.comments, isOldestFirst) : []
}
