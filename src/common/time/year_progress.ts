import { CalendarDay } from './calendar_day.ts'
import { aDay } from './durations.ts'

/** Returns how much of a year has passed before a day, as a share from 0 to 1 and in percent, and how many days are left. */
export function yearProgress(day: CalendarDay) {
  const year = CalendarDay.year(day)
  const first = CalendarDay.of(year, 1, 1)
  const total = (CalendarDay.of(year + 1, 1, 1) - first) / aDay
  const passed = (day - first) / aDay
  const share = passed / total
  const percent = share * 100
  return {
    year,
    share,
    percent: percent > 1 ? Math.trunc(percent) : percent.toFixed(1),
    left: total - passed,
  }
}
