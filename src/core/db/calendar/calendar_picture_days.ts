import type { CalendarToShareQuery } from '#common/records/entries/calendar_to_share_query.ts'
import type { DiaryCount } from '#common/records/entries/day_summary.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { hasTag, inJsonArray, type SqlCondition } from '#core/db/entries/entry_conditions.ts'
import { sealedCapsuleIds } from '#core/db/entries/sealed_capsule_ids.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { createDayPictureLookup } from './calendar_info.ts'

interface Entry {
  readonly id: string
  readonly date: CalendarDay
  readonly mood: string
  readonly wordCount: number
  readonly blur: 0 | 1
}

/**
 * Returns the days for a calendar that is shared as a picture. A blurred entry is counted, but its mood and photo are hidden. A
 * sealed time capsule isn't even counted.
 */
export function sharedCalendarDays(db: TableStore, query: CalendarToShareQuery): DiaryCount[] {
  const entries = sharedEntries(db, query)
  const open = entries.filter(({ blur }) => blur === 0).map(({ id }) => id)
  const pictureOf = createDayPictureLookup(db, open)
  const days = new Map<CalendarDay, DiaryCount>()
  for (const { id, date, mood, wordCount, blur } of entries) {
    const day = days.get(date) ?? { date, count: 0, image: '', emoji: '', wordCount: 0 }
    days.set(date, {
      date,
      count: day.count + 1,
      image: day.image || (blur ? '' : pictureOf(id, date)),
      emoji: day.emoji || (blur ? '' : mood),
      wordCount: day.wordCount + wordCount,
    })
  }
  return [...days.values()]
}

/**
 * Returns the moods of the entries in a calendar that is shared as a picture. Leaves out blurred entries and sealed time
 * capsules.
 */
export const sharedCalendarMoods = (db: TableStore, query: CalendarToShareQuery): string[] =>
  sharedEntries(db, query).flatMap(({ mood, blur }) => (mood && !blur ? [mood] : []))

function sharedEntries(db: TableStore, { first, last, tagIds, newestFirst }: CalendarToShareQuery): Entry[] {
  const [isOfTags, ...tagValues]: SqlCondition = tagIds.length > 0 ? hasTag(tagIds) : ['true']
  return db.all<Entry>(
    `SELECT id, date, mood, word_count AS wordCount, blur FROM vomo_diary_piece
     WHERE deleted = 0 AND date BETWEEN ? AND ? AND id NOT ${inJsonArray} AND ${isOfTags}
     ORDER BY date, time ${newestFirst ? 'DESC' : 'ASC'}`,
    first,
    last,
    JSON.stringify(sealedCapsuleIds(db)),
    ...tagValues,
  )
}
