import { isSealedTimeCapsule } from '#app/cards/is_sealed_time_capsule.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { type NumberedComment, numberComments } from '#common/records/comments/number_comments.ts'
import type { DiaryCardType } from '#common/records/entries/diary_card_type.ts'

/**
 * Card styles without comments: those that only show a summary, and the one for the page of a single entry, which lists the
 * comments itself.
 */
const withoutComments: readonly DiaryCardType[] = ['detailCard', 'magazineCard', 'newsCard', 'randomReview']

/**
 * Returns an entry's comments if they are shown in this place, in the order that the user prefers. `index` is on the card, and
 * `timeline` below it.
 */
export function useCommentsOnOrBelowCard(place: 'index' | 'timeline'): readonly NumberedComment[] {
  const { cardType, diary, showComment } = useCard()
  const defaultShowComment = useWatch(diaryConfigStateProvider, (config) => config.showCommentFollowDiary)
  const isEnabled = showComment ?? defaultShowComment
  const isTimeline = useWatch(diaryConfigStateProvider, (config) => config.timeLineComment)
  const isOldestFirst = useWatch(diaryConfigStateProvider, (config) => config.commentOrderByTimeLine)
  const hasRoom = !withoutComments.includes(cardType) && !isSealedTimeCapsule(diary)
  // A card without a background has no edge at which a timeline could begin, so its comments are shown on the card.
  const actualPlace = isTimeline && cardType !== 'expandedCard' ? 'timeline' : 'index'
  return isEnabled && hasRoom && place === actualPlace ? numberComments(diary.comments, isOldestFirst) : []
}
