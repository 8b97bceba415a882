import { useCard } from '#app/state/entries/card_context.ts'
import { MoodIcon } from '#app/widgets/icons/mood_icon.tsx'
import { DiaryMood } from '#common/records/moods/recognize_and_name_mood.ts'
import styles from './mood_watermark.module.css'

/** The entry's mood in the lower corner of its card, if it is one of the app's own pictures. */
export function MoodWatermark() {
  const mood = useCard().diary.mood
  if (!DiaryMood.isAssetsEmoji(mood)) return null
  return (
    <span className={styles.mood} data-looks-in>
      <MoodIcon mood={mood} />
    </span>
  )
}
