import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryMediaExt } from '#common/records/media/diary_media_mapper.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { now } from '#common/time/clock.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { AppDb } from '#core/db/app_db.ts'

/** The picture that had the day loses it in the same moment, and other devices learn of both. */
export function setCover(db: AppDb, media: DiaryMedia, day: DayMs): void {
  const updateTime = now()
  const cover = DiaryMediaExt.toData({ ...media, calendarDate: day, updateTime })
  db.transaction(() => {
    db.update(diaryMediaTable, { calendarDate: 0 as DayMs, updateTime }, 'calendar_date = ?', day)
    db.diaryMediaDao.updateMedias([cover])
  })
}
