import { CalendarDay } from './calendar_day.ts'
import { aDay } from './durations.ts'
import type { Instant } from './instant.ts'
import { TimeHelper } from './time_helper.ts'

/** A range of days, including both ends. 0 leaves an end open; an instant stands for its day. */
export interface DayRange {
  readonly startDate?: CalendarDay | Instant | 0
  readonly endDate?: CalendarDay | Instant | 0
}

/** Returns the day of a stored value. Midnight in UTC is a day itself, anything else an instant on that day. */
export const dayOfStoredTime = (stored: CalendarDay | Instant): CalendarDay =>
  stored % aDay === 0 ? (stored as CalendarDay) : CalendarDay.ofInstant(stored as Instant)

/** Returns the first and last day of a range, or null for all days. Without an end date, the range ends today. */
export function firstAndLastDay({
  startDate = 0,
  endDate = 0,
}: DayRange): readonly [first: CalendarDay, last: CalendarDay] | null {
  if (startDate === 0 && endDate === 0) return null
  // Days before 1970 are negative, and entries can be about them too.
  const first = startDate === 0 ? (Number.MIN_SAFE_INTEGER as CalendarDay) : dayOfStoredTime(startDate)
  return [first, endDate === 0 ? TimeHelper.getUtcDate() : dayOfStoredTime(endDate)]
}

export type DayRangePreset = 'noLimit' | 'pastWeek' | 'thisMonth' | 'thisYear'

/** Returns a common range of days that ends today. */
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
