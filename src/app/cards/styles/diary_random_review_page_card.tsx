import { DiaryCardText } from '#app/cards/body/diary_card_text.tsx'
import { CardFrame } from '#app/cards/card_frame.tsx'
import { DiaryHorImages } from '#app/cards/media/diary_hor_images.tsx'
import { CardHeader } from '#app/cards/parts/card_header.tsx'
import { DiaryMoodLocationAndTag } from '#app/cards/parts/weather_tags_and_place.tsx'
import styles from './diary_random_review_page_card.module.css'

/**
 * Card of the random review: a single entry with much space around its text, and its photos in a row. A long text scrolls
 * within the card.
 */
export function DiaryRandomReviewPageCard() {
  return (
    <CardFrame className={styles.card}>
      <CardHeader showsMoodPicture hasMoreButton={false} />
      <div className={styles.words}>
        <DiaryCardText />
      </div>
      <DiaryHorImages />
      <DiaryMoodLocationAndTag />
    </CardFrame>
  )
}
