import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { now } from '#common/time/clock.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { TableStore } from '#core/db/table_store.ts'

const none = 0 as DayMs

/**
 * Makes a picture the one that the calendar shows for a day. The one that it showed before loses the day in the same
 * moment, and other devices learn of both.
 */
export function setCover(db: TableStore, path: string, day: DayMs): void {
  // 1 January 1970 looks like no day at all, and keeps its first picture.
  if (day === none) return
  const updateTime = now()
  db.transaction(() => {
    const before = { calendarDate: none, updateTime }
    db.update(diaryMediaTable, before, 'calendar_date = ? AND deleted = 0 AND path <> ?', day, path)
    db.update(diaryMediaTable, { calendarDate: day, updateTime }, 'path = ? AND deleted = 0', path)
  })
}

/**
 * Goes before an entry comes out of the recycle bin. What lies there keeps its day, since its time must stay as it is,
 * and gives it up now if another picture was chosen meanwhile.
 */
export function clearConflictingCovers(db: TableStore, diary: string): void {
  db.run(
    `UPDATE diary_media SET calendar_date = 0 WHERE diary = ? AND deleted = 1 AND calendar_date IN (
       SELECT calendar_date FROM diary_media WHERE deleted = 0 AND calendar_date <> 0)`,
    diary,
  )
}
