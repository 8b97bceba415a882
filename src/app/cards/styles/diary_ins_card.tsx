import { DiaryCardText } from '#app/cards/body/diary_card_text.tsx'
import { CardFrame } from '#app/cards/card_frame.tsx'
import { DiaryIndexComments } from '#app/cards/comments/comments_on_card.tsx'
import { DiaryInsImages } from '#app/cards/media/image_carousel.tsx'
import { CardHeader } from '#app/cards/parts/card_header.tsx'
import { DiaryMoodLocationAndTag } from '#app/cards/parts/weather_tags_and_place.tsx'
import { DiaryCardOtherInfoView } from '#app/cards/parts/word_and_comment_count.tsx'
import styles from './diary_ins_card.module.css'

/** Card that begins with the photo, as wide as the card. Time and mood are below the text. */
export function DiaryInsCard() {
  return (
    <CardFrame className={styles.card}>
      <DiaryInsImages />
      <div className={styles.rest}>
        <DiaryCardText />
        <DiaryMoodLocationAndTag />
        <CardHeader showsMoodPicture />
        <DiaryCardOtherInfoView />
        <DiaryIndexComments />
      </div>
    </CardFrame>
  )
}
