import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import { DiaryMood } from '#common/records/entries/diary_mood.ts'
import styles from './day_cell.module.css'

/** A day's mood: one of the diary's own, or an emoji. */
export function DayMood({ mood }: { readonly mood: string }) {
  return (
    <span className={styles.mood}>
      {DiaryMood.isAssetsEmoji(mood) ? <DiaryImage path={mood} fit="contain" radius={0} /> : mood}
    </span>
  )
}
