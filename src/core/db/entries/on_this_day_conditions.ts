import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { isOnSameDateBeforeYear, type SqlCondition } from './entry_conditions.ts'
import { firstDiaryDay } from './first_diary_day.ts'

/** Matches entries of today's month and day in earlier years. With `withThisYear`, today's entries match too. */
export function isOnThisDay(db: TableStore, withThisYear: boolean): SqlCondition {
  const today = TimeHelper.getUtcDate()
  const year = CalendarDay.year(today)
  const first = firstDiaryDay(db)
  // A diary that began this year has no earlier years to show. Then today's entries aren't shown either.
  if (first === null || CalendarDay.year(first) === year) return ['false']
  return isOnSameDateBeforeYear(today, withThisYear ? year + 1 : year)
}

/**
 * Matches entries with the same month and day as `day` in all years. This includes the next nine years, because entries can
 * have a future date.
 */
export const isOnSameDateInAnyYear = (day: CalendarDay): SqlCondition =>
  isOnSameDateBeforeYear(day, CalendarDay.year(TimeHelper.getUtcDate()) + 10)
