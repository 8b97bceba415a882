import { hasContent } from '#app/cards/body/body_lines.ts'
import { DiaryCardText } from '#app/cards/body/diary_card_text.tsx'
import { CardFrame } from '#app/cards/card_frame.tsx'
import { cardMedias } from '#app/cards/media/card_medias.ts'
import { DiaryHorImages } from '#app/cards/media/diary_hor_images.tsx'
import { DiaryMoodLocationAndTag } from '#app/cards/parts/diary_mood_location_and_tag.tsx'
import { TopView } from '#app/cards/parts/top_view.tsx'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryCellProvider } from '#app/state/entries/list_providers.ts'
import styles from './diary_random_review_card.module.css'

/** One entry at a time, with room around its words and its photographs in a strip. */
export function DiaryRandomReviewCard() {
  const diary = useWatch(diaryCellProvider)
  return (
    <CardFrame className={styles.card}>
      <TopView showsMoodPicture hasMoreButton={false} />
      {hasContent(diary.event) && <DiaryCardText />}
      {cardMedias(diary).length > 0 && <DiaryHorImages />}
      <DiaryMoodLocationAndTag />
    </CardFrame>
  )
}
