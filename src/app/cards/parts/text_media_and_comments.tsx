import { hasVisibleLines } from '#app/cards/body/body_lines.ts'
import { DiaryCardText } from '#app/cards/body/diary_card_text.tsx'
import { DiaryIndexComments } from '#app/cards/comments/comments_on_card.tsx'
import { DiaryCardImages } from '#app/cards/media/diary_card_images.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { MoodWatermark } from './mood_watermark.tsx'
import styles from './text_media_and_comments.module.css'
import { DiaryMoodLocationAndTag } from './weather_tags_and_place.tsx'
import { DiaryCardOtherInfoView } from './word_and_comment_count.tsx'

/** Everything that a card shows below the time. The mood picture is in the lower corner. */
export function TextMediaAndComments() {
  const diary = useCard().diary
  return (
    <>
      <div className={styles.entry}>
        {hasVisibleLines(diary.event) && (
          <div className={styles.text}>
            <DiaryCardText />
          </div>
        )}
        <DiaryCardImages />
        <DiaryMoodLocationAndTag />
        <DiaryCardOtherInfoView />
        <MoodWatermark />
      </div>
      <DiaryIndexComments />
    </>
  )
}
