import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import type { TableStore } from '#core/db/table_store.ts'

const noDay = 0 as CalendarDay

/**
 * Makes a photo the calendar cover of a day, and removes the previous cover. Both rows get a new update time, so that other
 * devices copy the change.
 */
export function setCover(db: TableStore, path: string, day: CalendarDay): void {
  // The day 0 means "no cover", and is also 1 January 1970. So that day can't have a chosen cover.
  if (day === noDay) return
  const updateTime = now()
  db.transaction(() => {
    const withoutCover = { calendarDate: noDay, updateTime }
    db.update(diaryMediaTable, withoutCover, 'calendar_date = ? AND deleted = 0 AND path <> ?', day, path)
    db.update(diaryMediaTable, { calendarDate: day, updateTime }, 'path = ? AND deleted = 0', path)
  })
}

/**
 * Removes the calendar cover mark from photos of a deleted entry if their day has got another cover meanwhile. Must run before
 * the entry is restored from the recycle bin. This can't be done earlier, because a deleted row must keep its update time.
 */
export function clearConflictingCovers(db: TableStore, diary: string): void {
  db.run(
    `UPDATE diary_media SET calendar_date = 0 WHERE diary = ? AND deleted = 1 AND calendar_date IN (
       SELECT calendar_date FROM diary_media WHERE deleted = 0 AND calendar_date <> 0)`,
    diary,
  )
}
