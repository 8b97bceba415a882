import { DiaryCardText } from '#app/cards/body/diary_card_text.tsx'
import { CardFrame } from '#app/cards/card_frame.tsx'
import { DiaryHorImages } from '#app/cards/media/diary_hor_images.tsx'
import { CardHeader } from '#app/cards/parts/card_header.tsx'
import { DiaryMoodLocationAndTag } from '#app/cards/parts/diary_mood_location_and_tag.tsx'
import styles from './diary_random_review_card.module.css'

/** One entry at a time, with room around its words and its photographs in a strip. Long words scroll between the two. */
export function DiaryRandomReviewCard() {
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
