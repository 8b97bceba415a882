import { MoodIcon } from '#app/widgets/icons/mood_icon.tsx'
import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import { calendarCellContent } from '#common/records/entries/calendar_cell_content.ts'
import type { DiaryCount } from '#common/records/entries/day_summary.ts'
import type { CalendarCellStyle } from '#common/records/preferences/calendar_and_editor_preferences.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './calendar_cells.module.css'

interface Props {
  readonly day: CalendarDay
  readonly isSelected: boolean
  readonly summary: DiaryCount | undefined
}

/** A day in the plain calendar: its number, and a dot if the day has entries. */
export function CalendarCell({ day, isSelected, summary }: Props) {
  return (
    <span
      className={`${styles.cell} ${styles.plain}`}
      data-selected={isSelected}
      data-later={day > TimeHelper.getUtcDate()}
    >
      <span className={styles.number}>{CalendarDay.dayOfMonth(day)}</span>
      <span className={styles.dot} data-written={summary !== undefined} />
    </span>
  )
}

interface BigCellProps extends Props {
  readonly style: CalendarCellStyle
  /** Whether a calendar day with a picture or a mood also shows its number. */
  readonly showDate: boolean
}

/** A calendar day that shows a picture or a mood. */
export function CalendarBigCell({ style, day, isSelected, summary, showDate }: BigCellProps) {
  const content = calendarCellContent(summary, style)
  const number = <span className={styles.number}>{CalendarDay.dayOfMonth(day)}</span>
  const classNames = [styles.cell, styles.square]
  if (content && 'mood' in content) classNames.push(styles.withMood)
  if (content && 'image' in content && showDate) classNames.push(styles.dateOnPicture)
  return (
    <span className={classNames.join(' ')} data-selected={isSelected} data-alone={!showDate}>
      {content && 'image' in content && (
        <span className={styles.picture}>
          <DiaryImage path={content.image} />
        </span>
      )}
      {content && 'mood' in content && (
        <span className={styles.mood}>
          <MoodIcon mood={content.mood} />
        </span>
      )}
      {!content && <span className={styles.dot} data-written={summary !== undefined} />}
      {(!content || showDate) && number}
    </span>
  )
}
