import { DiaryCardText } from '#app/cards/body/diary_card_text.tsx'
import { DiaryCardImages } from '#app/cards/media/diary_card_images.tsx'
import { DiaryMoodLocationAndTag } from '#app/cards/parts/weather_tags_and_place.tsx'
import styles from './diary_detail_page_card.module.css'

/** An entry on its own page. The page itself shows the date, time, stars and mood. */
export function DiaryDetailPageCard() {
  return (
    <article className={styles.card}>
      <DiaryCardText />
      <DiaryCardImages />
      <DiaryMoodLocationAndTag />
    </article>
  )
}
