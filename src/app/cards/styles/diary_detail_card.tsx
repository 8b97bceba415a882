import { hasContent } from '#app/cards/body/body_lines.ts'
import { DiaryCardText } from '#app/cards/body/diary_card_text.tsx'
import { cardMedias } from '#app/cards/media/card_medias.ts'
import { DiaryCardImages } from '#app/cards/media/diary_card_images.tsx'
import { DiaryMoodLocationAndTag } from '#app/cards/parts/diary_mood_location_and_tag.tsx'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryCellProvider } from '#app/state/entries/list_providers.ts'
import styles from './diary_detail_card.module.css'

/** An entry on a page of its own, which has the date, the time, the stars and the mood around it. */
export function DiaryDetailCard() {
  const diary = useWatch(diaryCellProvider)
  return (
    <article className={styles.card}>
      {hasContent(diary.event) && <DiaryCardText />}
      {cardMedias(diary).length > 0 && <DiaryCardImages />}
      <DiaryMoodLocationAndTag />
    </article>
  )
}
