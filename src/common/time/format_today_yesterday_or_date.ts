import { S } from '#common/texts/s.ts'
import { CalendarDay } from './calendar_day.ts'
import { TimeHelper } from './time_helper.ts'

/** Returns the name of a day: "Today", "Yesterday" or a date such as "1/5/2024". */
export function formatTodayYesterdayOrDate(day: CalendarDay): string {
  const today = TimeHelper.getUtcDate()
  if (day === today) return S.today
  return day === CalendarDay.addDays(today, -1) ? S.yesterday : TimeHelper.formatYMD(day)
}
