import { type ComponentType, memo } from 'react'
import { ErrorBoundary } from '#app/layers/error_boundary.tsx'
import { useLanguage } from '#app/layers/language.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { todayProvider } from '#app/state/calendar/today.ts'
import { CardContext, type CardInfo, useCard } from '#app/state/entries/card_context.ts'
import { deletedDiariesProvider } from '#app/state/entries/entries_being_deleted.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import { BrokenEntryCard } from './broken_entry_card.tsx'
import { DiaryTimeLineComments } from './comments/comments_below_card.tsx'
import styles from './diary_card_cell.module.css'
import { isSealedTimeCapsule } from './is_sealed_time_capsule.ts'
import { DiaryBorderlessCard } from './styles/diary_borderless_card.tsx'
import { DiaryDetailPageCard } from './styles/diary_detail_page_card.tsx'
import { DiaryInsCard } from './styles/diary_ins_card.tsx'
import { DiaryNormalCard } from './styles/diary_normal_card.tsx'
import { DiaryRandomReviewPageCard } from './styles/diary_random_review_page_card.tsx'
import { DiaryTimeCapsuleCard } from './styles/diary_time_capsule_card.tsx'
import { DiaryTimelineCard } from './styles/diary_timeline_card.tsx'
import { DiaryNewsCard } from './styles/text_beside_photo_card.tsx'
import { DiaryMagazineCard } from './styles/text_on_photo_card.tsx'

const cards: Readonly<Record<DiaryCardType, ComponentType>> = {
  card: DiaryNormalCard,
  timeline: DiaryNormalCard,
  horCard: DiaryNormalCard,
  oldCard: DiaryNormalCard,
  insCard: DiaryInsCard,
  mixCard: DiaryNormalCard,
  timelineTop: DiaryTimelineCard,
  detailCard: DiaryDetailPageCard,
  timeCapsuleCard: DiaryNormalCard,
  magazineCard: DiaryMagazineCard,
  randomReview: DiaryRandomReviewPageCard,
  expandedCard: DiaryBorderlessCard,
  newsCard: DiaryNewsCard,
}

/** An entry in a list. It is only rendered again when the entry itself changes, not with each change of the list. */
export const DiaryCardCell = memo(function DiaryCardCell(info: CardInfo) {
  useLanguage()
  return (
    <CardContext value={info}>
      <ErrorBoundary errorView={BrokenEntryCard}>
        <DiaryCell />
      </ErrorBoundary>
    </CardContext>
  )
})

/** An entry in the card style of its list, with the gap or line before the next entry. */
function DiaryCell() {
  const type = useCard().cardType
  const diary = useCard().diary
  // Renders the card again at midnight, because a time capsule may open then.
  useWatch(todayProvider)
  const Card = cardFor(diary, type)
  const isLeaving = useWatch(deletedDiariesProvider, (leaving) => leaving.get(diary.id) === 'going')
  const isLast = useCard().isLast
  const end = isLast || type === 'timelineTop' ? '' : DiaryCardType.showSeparator(type) ? 'line' : 'gap'
  return (
    <div className={styles.cell} data-end={end} data-leaving={isLeaving} data-entry={diary.id}>
      <Card />
      <DiaryTimeLineComments />
    </div>
  )
}

function cardFor(diary: Diary, type: DiaryCardType): ComponentType {
  // The page of a single entry also shows a sealed time capsule, because the user has already chosen to open it.
  if (type !== 'detailCard' && isSealedTimeCapsule(diary)) return DiaryTimeCapsuleCard
  return type === 'mixCard' && diary.medias.length === 1 ? DiaryInsCard : cards[type]
}
