/*
 * Lists the photos that the calendar can offer as cover for the days of one month, up to today.
 * One query joins entries that aren't deleted with their photos and sorts both, and the sorted
 * rows are then gathered into one record per day. Days without photos get no record.
 */
import { groupBy } from '#common/collections/group_by.ts'
import type { CoverChoice, DayCoverChoices } from '#common/records/media/album_entry.ts'
import { mediaTypes } from '#common/records/media/media_type.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { isPhoto } from './media_conditions.ts'

type CoverRow = Pick<CoverChoice, 'path' | 'name'> & {
  readonly day: CalendarDay
  readonly mediaType: number
  /**
   * SQLite yields 1 only where the photo's calendar_date equals the date of its own entry, so a
   * photo marked for another day counts as not chosen here.
   */
  readonly isChosen: number
}

export function calendarCoverChoices(db: TableStore, month: CalendarDay): DayCoverChoices[] {
  const last = Math.min(TimeHelper.getMonthLastDate(month), TimeHelper.getUtcDate())
  const rows = db.all<CoverRow>(
    `SELECT piece.date AS day, path, name, media_type AS mediaType, calendar_date = piece.date AS isChosen
    FROM vomo_diary_piece AS piece JOIN diary_media AS media ON media.diary = piece.id
    WHERE piece.deleted = 0 AND piece.date BETWEEN ? AND ?
      AND media.deleted = 0 AND ${isPhoto}
    ORDER BY piece.date DESC, piece.time DESC, piece.id, position, path`,
    TimeHelper.getMonthFirstDay(month),
    last,
  )
  return [...groupBy(rows, ({ day }) => day)].map(([day, ofDay]) => ({
    id: String(day),
    day,
    covers: ofDay.map(({ path, name, mediaType, isChosen }) => ({
      path,
      name,
      isChosen: Boolean(isChosen),
      mediaType: mediaTypes[mediaType] as CoverChoice['mediaType'],
    })),
  }))
}
