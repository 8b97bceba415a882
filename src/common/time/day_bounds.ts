import { DayMs } from './day_ms.ts'
import { aDay } from './durations.ts'
import type { Millis } from './millis.ts'
import { TimeHelper } from './time_helper.ts'

/** The days that a person asks for, both ends included. 0 leaves an end open; an instant stands for its day. */
export interface DayRange {
  readonly startDate?: DayMs | Millis | 0
  readonly endDate?: DayMs | Millis | 0
}

/** The day that a stored value means: a day is a midnight in UTC, anything else an instant of that day. */
export const dayKeyOf = (stored: DayMs | Millis): DayMs =>
  stored % aDay === 0 ? (stored as DayMs) : DayMs.ofInstant(stored as Millis)

/** The first and the last day to compare an entry's day with, or null for all days. The open end is today. */
export function dayBounds({
  startDate = 0,
  endDate = 0,
}: DayRange): readonly [first: DayMs, last: DayMs] | null {
  if (startDate === 0 && endDate === 0) return null
  // People also write down what happened before 1970, where days are below 0.
  const first = startDate === 0 ? (Number.MIN_SAFE_INTEGER as DayMs) : dayKeyOf(startDate)
  return [first, endDate === 0 ? TimeHelper.getUtcDate() : dayKeyOf(endDate)]
}

export type QuickRange = 'noLimit' | 'pastWeek' | 'thisMonth' | 'thisYear'

/** The days that people ask for most, until today. */
export function quickRange(range: QuickRange): {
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
