import { DayMs } from './day_ms.ts'
import { aDay } from './durations.ts'
import type { Millis } from './millis.ts'
import { TimeHelper } from './time_helper.ts'

/** A range of days, including both ends. 0 leaves an end open; an instant stands for its day. */
export interface DayRange {
  readonly startDate?: DayMs | Millis | 0
  readonly endDate?: DayMs | Millis | 0
}

/** Returns the day of a stored value. Midnight in UTC is a day itself, anything else an instant on that day. */
export const dayOfStoredTime = (stored: DayMs | Millis): DayMs =>
  stored % aDay === 0 ? (stored as DayMs) : DayMs.ofInstant(stored as Millis)

/** Returns the first and last day of a range, or null for all days. Without an end date, the range ends today. */
export function firstAndLastDay({
  startDate = 0,
  endDate = 0,
}: DayRange): readonly [first: DayMs, last: DayMs] | null {
  if (startDate === 0 && endDate === 0) return null
  // Days before 1970 are negative, and entries can be about them too.
  const first = startDate === 0 ? (Number.MIN_SAFE_INTEGER as DayMs) : dayOfStoredTime(startDate)
  return [first, endDate === 0 ? TimeHelper.getUtcDate() : dayOfStoredTime(endDate)]
}

export type DayRangePreset = 'noLimit' | 'pastWeek' | 'thisMonth' | 'thisYear'

/** Returns a common range of days that ends today. */
export function presetDayRange(range: DayRangePreset): {
  readonly startDate: DayMs | 0
  readonly endDate: DayMs | 0
} {
  const today = TimeHelper.getUtcDate()
  const starts = {
    noLimit: 0,
    pastWeek: DayMs.addDays(today, -6),
    thisMonth: TimeHelper.getMonthFirstDay(today),
    thisYear: DayMs.of(DayMs.year(today), 1, 1),
  } as const
  return { startDate: starts[range], endDate: range === 'noLimit' ? 0 : today }
}
