import { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { type Condition, isOnDayLike } from './entry_conditions.ts'
import { firstDiaryDay } from './first_diary_day.ts'

/** Today's month and day in earlier years, and today itself if wanted. */
export function isOfThisDay(db: TableStore, withThisYear: boolean): Condition {
  const today = TimeHelper.getUtcDate()
  const year = DayMs.year(today)
  const first = firstDiaryDay(db)
  // A diary of this year only has nothing to look back on, not even today.
  if (first === null || DayMs.year(first) === year) return ['false']
  return isOnDayLike(today, withThisYear ? year + 1 : year)
}

/** A month and day in all years until nine years from now. */
export const isOfMonthDay = (day: DayMs): Condition =>
  isOnDayLike(day, DayMs.year(TimeHelper.getUtcDate()) + 10)
