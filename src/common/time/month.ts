import { CalendarDay } from './calendar_day.ts'
import { TimeHelper } from './time_helper.ts'

/**
 * Returns the weeks of a month for a calendar, including the days of the neighbouring months that complete the first and last
 * week. Weeks begin on Sunday (0) or Monday (1).
 */
export function weeksOfMonth(month: CalendarDay, firstWeekday: 0 | 1): readonly (readonly CalendarDay[])[] {
  const first = TimeHelper.getMonthFirstDay(month)
  const last = TimeHelper.getMonthLastDate(month)
  const leadingDays = (new Date(first).getUTCDay() - firstWeekday + 7) % 7
  const weeks: CalendarDay[][] = []
  for (
    let weekStart = CalendarDay.addDays(first, -leadingDays);
    weekStart <= last;
    weekStart = CalendarDay.addDays(weekStart, 7)
  ) {
    weeks.push(Array.from({ length: 7 }, (_, index) => CalendarDay.addDays(weekStart, index)))
  }
  return weeks
}

/** Returns the first day of each month, from the month of one date to that of another. */
export function firstDaysOfMonths(from: CalendarDay, to: CalendarDay): readonly CalendarDay[] {
  const months: CalendarDay[] = []
  const start = new Date(from)
  for (let month = start.getUTCMonth() + 1; ; month++) {
    const first = CalendarDay.of(start.getUTCFullYear(), month, 1)
    if (first > to) return months
    months.push(first)
  }
}
