import { DayMs } from './day_ms.ts'
import { TimeHelper } from './time_helper.ts'

/** The whole weeks that show a month, with the days of its neighbours. Weeks begin on Sunday (0) or on Monday (1). */
export function weeksOf(month: DayMs, firstWeekday: 0 | 1): readonly (readonly DayMs[])[] {
  const first = TimeHelper.getMonthFirstDay(month)
  const last = TimeHelper.getMonthLastDate(month)
  const lead = (new Date(first).getUTCDay() - firstWeekday + 7) % 7
  const weeks: DayMs[][] = []
  for (let monday = DayMs.addDays(first, -lead); monday <= last; monday = DayMs.addDays(monday, 7)) {
    weeks.push(Array.from({ length: 7 }, (_, index) => DayMs.addDays(monday, index)))
  }
  return weeks
}

/** The first days of all months from one day's to another's. */
export function monthsBetween(from: DayMs, to: DayMs): readonly DayMs[] {
  const months: DayMs[] = []
  const start = new Date(from)
  for (let month = start.getUTCMonth() + 1; ; month++) {
    const first = DayMs.of(start.getUTCFullYear(), month, 1)
    if (first > to) return months
    months.push(first)
  }
}
