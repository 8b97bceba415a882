import type { DiaryCount } from '#common/records/entries/diary_count.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './day_cell.module.css'

interface Props {
  readonly day: CalendarDay
  readonly isSelected: boolean
  readonly summary: DiaryCount | undefined
}

/** A day of the plain calendar: its number, and a dot if it has entries. */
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
