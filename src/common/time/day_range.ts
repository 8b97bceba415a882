import { CalendarDay } from './calendar_day.ts'
import { aDay } from './durations.ts'
import type { Instant } from './instant.ts'
import { TimeHelper } from './time_helper.ts'

/**
 * A range of days that includes both the first and the last day. 0 means no limit; an instant stands for the day on which it
 * lies.
 */
export interface DayRange {
  readonly startDate?: CalendarDay | Instant | 0
  readonly endDate?: CalendarDay | Instant | 0
}

/**
 * Returns the day that a stored time stands for. A time at midnight in UTC is already a `CalendarDay`; any other time is an
 * instant on the day.
 */
export const dayOfStoredTime = (stored: CalendarDay | Instant): CalendarDay =>
  stored % aDay === 0 ? (stored as CalendarDay) : CalendarDay.ofInstant(stored as Instant)

/** Returns the first and last day of a range, or null if the range has no limits. Without an end date, the range ends today. */
export function firstAndLastDay({
  startDate = 0,
  endDate = 0,
}: DayRange): readonly [first: CalendarDay, last: CalendarDay] | null {
  if (startDate === 0 && endDate === 0) return null
  // A range without a start date begins before 1970, because entries can be about such early days too. Their values are
  // negative.
  const first = startDate === 0 ? (Number.MIN_SAFE_INTEGER as CalendarDay) : dayOfStoredTime(startDate)
  return [first, endDate === 0 ? TimeHelper.getUtcDate() : dayOfStoredTime(endDate)]
}

export type DayRangePreset = 'noLimit' | 'pastWeek' | 'thisMonth' | 'thisYear'

/** Returns the first and last day for a choice such as "this month" in a filter. The range ends today, or has no limits. */
export function presetDayRange(range: DayRangePreset): {
  readonly startDate: CalendarDay | 0
  readonly endDate: CalendarDay | 0
} {
  const today = TimeHelper.getUtcDate()
  const starts = {
    noLimit: 0,
    pastWeek: CalendarDay.addDays(today, -6),
    thisMonth: TimeHelper.getMonthFirstDay(today),
    thisYear: CalendarDay.of(CalendarDay.year(today), 1, 1),
  } as const
  return { startDate: starts[range], endDate: range === 'noLimit' ? 0 : today }
}
