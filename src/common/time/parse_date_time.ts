import { CalendarDay } from './calendar_day.ts'
import type { Instant } from './instant.ts'
import { TimeHelper } from './time_helper.ts'

const date = /([+-]?\d{4,6})-?(\d\d)-?(\d\d)/.source
const time = /(\d\d)(?::?(\d\d)(?::?(\d\d)(?:[.,](\d+))?)?)?/.source
const zone = /( ?[zZ]| ?([-+])(\d\d)(?::?(\d\d))?)?/.source
const pattern = new RegExp(`^${date}(?:[ T]${time}${zone})?$`)

/**
 * Reads dates as other diary apps write them: 2024-03-05, 20240305 0930, 2024-03-05T09:30:07.5+08:00. A text without a time
 * zone is read in that of the user. Returns null for any other text. `Date` isn't used, because it would read a date without a
 * time as UTC, accept 2024/03/05 as well, and turn 30 February into 1 March.
 */
export function parseDateTime(text: string): Instant | null {
  const parts = pattern.exec(text)
  if (!parts) return null
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0] = parts
    .slice(1, 7)
    .map((part) => Number(part ?? 0))
  const milliseconds = Math.floor(Number(`0.${parts[7] ?? 0}`) * 1000)
  if (year < 1 || year > 9999 || hour > 23 || minute > 59 || second > 59) return null
  const date = CalendarDay.of(year, month, day)
  if (CalendarDay.month(date) !== month || CalendarDay.dayOfMonth(date) !== day) return null
  if (parts[8] === undefined) {
    return TimeHelper.millisToLocalDate(date).setHours(hour, minute, second, milliseconds) as Instant
  }
  const offsetMinutes = (Number(parts[10] ?? 0) * 60 + Number(parts[11] ?? 0)) * (parts[9] === '-' ? -1 : 1)
  return new Date(date).setUTCHours(hour, minute - offsetMinutes, second, milliseconds) as Instant
}
