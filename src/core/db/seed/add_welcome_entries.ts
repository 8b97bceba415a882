/*
 * Puts three introductory entries into the diary, all dated with the day of the call. Their ids
 * are fixed, so a second call addresses the same three rows and doesn't add new ones.
 */
import { bodyFromPlainText } from '#common/body/body_from_plain_text.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { oldTime } from './built_in_update_time.ts'

/** Adds the first entries of a new diary, which explain how to use it. */
export function addWelcomeEntries(db: TableStore): void {
  const start = now()
  const bodies = [
    S.homeTipAppStory,
    bodyFromPlainText(S.homeTipLongClickDiaryCanTriggerMoreOptions),
    bodyFromPlainText(S.homeTipTryDragDownCurrentPage),
  ]
  for (const [index, event] of bodies.entries()) {
    // Each entry is one second older than the one before. With a start at 10:00:00, the times are
    // 10:00:00, 09:59:59 and 09:59:58, so the first text belongs to the newest entry.
    const time = (start - index * 1000) as Instant
    db.insertIfMissing(diaryPiece, {
      id: `calvorin_diary_${index + 1}`,
      event,
      thought: '',
      image: '',
      date: CalendarDay.ofInstant(start),
      time,
      mood: '😎',
      weather: '',
      location: '',
      blur: false,
      createTime: time,
      updateTime: (oldTime() - index * 1000) as Instant,
    })
  }
}
