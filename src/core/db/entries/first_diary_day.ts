/*
 * Finds the earliest or latest day among the entries that aren't deleted, with one aggregate query
 * that both exported functions share.
 */
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { hasTag, type SqlCondition } from './entry_conditions.ts'

/** Returns the earliest day with an entry, or null if there is none. */
export const firstDiaryDay = (db: TableStore): CalendarDay | null => dayOf(db, 'min', ['true'])

export const latestDayOfTag = (db: TableStore, tagId: string): CalendarDay | null =>
  dayOf(db, 'max', hasTag([tagId]))

function dayOf(
  db: TableStore,
  which: 'min' | 'max',
  [condition, ...values]: SqlCondition,
): CalendarDay | null {
  const sql = `SELECT ${which}(date) AS day FROM vomo_diary_piece WHERE deleted = 0 AND ${condition}`
  // Without a matching entry, `min` and `max` still return one row, whose `day` is null.
  return db.get<{ day: CalendarDay | null }>(sql, ...values)?.day ?? null
}
