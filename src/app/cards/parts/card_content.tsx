import { hasVisibleLines } from '#app/cards/body/body_lines.ts'
import { DiaryCardText } from '#app/cards/body/diary_card_text.tsx'
import { DiaryIndexComments } from '#app/cards/comments/index_comments.tsx'
import { DiaryCardImages } from '#app/cards/media/diary_card_images.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import styles from './card_content.module.css'
import { DiaryMoodLocationAndTag } from './diary_mood_location_and_tag.tsx'
import { MoodWatermark } from './mood_watermark.tsx'
import { DiaryCardOtherInfoView } from './word_and_comment_count.tsx'

/** Everything that a card shows below the time. The mood picture is in the lower corner. */
export function CardContent() {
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
