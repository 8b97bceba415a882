import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import { MoodSign } from '#app/widgets/signs/mood_sign.tsx'
import { dayCellContent } from '#common/records/entries/day_cell_content.ts'
import type { DiaryCount } from '#common/records/entries/diary_count.ts'
import type { CalendarCellStyle } from '#common/records/preferences/secondary_config.ts'
import { DayMs } from '#common/time/day_ms.ts'
import styles from './day_cell.module.css'

interface Props {
  readonly style: CalendarCellStyle
  readonly day: DayMs
  readonly isSelected: boolean
  readonly summary: DiaryCount | undefined
  /** Whether a day that shows a picture or a mood shows its number too. */
  readonly showDate: boolean
}

/** A day of the calendar that shows pictures or moods. */
export function CalendarBigCell({ style, day, isSelected, summary, showDate }: Props) {
  const face = dayCellContent(summary, style)
  const number = <span className={styles.number}>{DayMs.dayOfMonth(day)}</span>
  const look = [styles.cell, styles.big]
  if (face && 'mood' in face) look.push(styles.face)
  if (face && 'image' in face && showDate) look.push(styles.dated)
  return (
    <span className={look.join(' ')} data-selected={isSelected} data-alone={!showDate}>
      {face && 'image' in face && (
        <span className={styles.picture}>
          <DiaryImage path={face.image} />
        </span>
      )}
      {face && 'mood' in face && (
        <span className={styles.mood}>
          <MoodSign mood={face.mood} />
        </span>
      )}
      {!face && <span className={styles.dot} data-written={summary !== undefined} />}
      {(!face || showDate) && number}
    </span>
  )
}
