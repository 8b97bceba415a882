import { CalendarDay } from './calendar_day.ts'
import { now } from './clock.ts'
import { formatLocalizedDate } from './format_localized_date.ts'
import type { Instant } from './instant.ts'
import type { TimeOfDay } from './time_of_day.ts'
import { toWallClock } from './wall_clock.ts'

/**
 * Dates and times for the whole app. Functions for the calendar take a day, those for the clock an instant.
 * `CalendarDay.ofInstant` converts an instant to its day.
 */
export const TimeHelper = {
  /** Returns today's date in the user's time zone. */
  getUtcDate: (): CalendarDay => CalendarDay.ofInstant(now()),

  getLocalTime(): TimeOfDay {
    const clock = toWallClock(now())
    return { hour: clock.getUTCHours(), minute: clock.getUTCMinutes() }
  },

  /** Stands for "no date". It is also the first day that date pickers and calendars offer. */
  defaultMinDate: CalendarDay.of(2000, 1, 1),

  /** Returns the first moment of a day in the user's time zone. */
  millisToLocalDate(day: CalendarDay): Date {
    // `new Date(24, …)` would be in 1924.
    const date = new Date(2000, 0)
    date.setFullYear(CalendarDay.year(day), CalendarDay.month(day) - 1, CalendarDay.dayOfMonth(day))
    return date
  },

  /** Compares the month only, not the year. */
  isSameMonth: (a: CalendarDay, b: CalendarDay): boolean => CalendarDay.month(a) === CalendarDay.month(b),

  isSameYear: (a: CalendarDay, b: CalendarDay): boolean => CalendarDay.year(a) === CalendarDay.year(b),

  isSameYearMonth: (a: CalendarDay, b: CalendarDay): boolean =>
    TimeHelper.isSameYear(a, b) && TimeHelper.isSameMonth(a, b),

  isSameMD: (a: CalendarDay, b: CalendarDay): boolean =>
    TimeHelper.isSameMonth(a, b) && CalendarDay.dayOfMonth(a) === CalendarDay.dayOfMonth(b),

  getMonthFirstDay: (day: CalendarDay): CalendarDay =>
    CalendarDay.of(CalendarDay.year(day), CalendarDay.month(day), 1),

  getMonthLastDate: (day: CalendarDay): CalendarDay =>
    CalendarDay.of(CalendarDay.year(day), CalendarDay.month(day) + 1, 0),

  /** Returns "2024" or "2024年". */
  formatY: (day: CalendarDay): string => formatLocalizedDate('year', day),

  /** Returns "Jan 5" or "1月5日". */
  formatMD: (day: CalendarDay): string => formatLocalizedDate('monthAndDay', day),

  /** Returns "1/5/2024" or "2024/1/5". Unfit for file names because of its slashes. */
  formatYMD: (day: CalendarDay): string => formatLocalizedDate('compactDate', day),

  /** Returns "Jan 5, 2024" or "2024年1月5日". */
  formatShortDate: (day: CalendarDay): string => formatLocalizedDate('shortDate', day),

  /** Returns "2024Jan 5" or "2024年1月5日". */
  formatFullYMD: (day: CalendarDay): string => TimeHelper.formatY(day) + TimeHelper.formatMD(day),

  /** Returns "1/2024" or "2024/1". */
  formatYM: (day: CalendarDay): string => formatLocalizedDate('yearAndMonth', day),

  /** Returns "January 2024" or "2024年1月". */
  formatMonth: (day: CalendarDay): string => formatLocalizedDate('monthOfYear', day),

  /** Returns "Jan" or "1月". */
  formatM: (day: CalendarDay): string => formatLocalizedDate('month', day),

  /** Returns "Fri" or "周五". */
  formatWeekday: (day: CalendarDay): string => formatLocalizedDate('weekday', day),

  /** Returns "1/5/2024" or "2024/1/5". */
  formatYMDByMs: (instant: Instant): string => TimeHelper.formatYMD(CalendarDay.ofInstant(instant)),

  /** Returns "09:30", or on a 12-hour clock "9:30 AM" or "上午9:30". */
  formatTime: (instant: Instant, alwaysUse24HourFormat = true): string =>
    formatLocalizedDate(alwaysUse24HourFormat ? 'time' : 'timeWithPeriod', toWallClock(instant)),

  /** Returns "1/5/2024 09:30" or "2024/1/5 09:30". */
  formatFullTime: (instant: Instant): string =>
    `${TimeHelper.formatYMDByMs(instant)} ${TimeHelper.formatTime(instant)}`,

  /** Names of the days from Sunday to Saturday, at index 1 to 7. */
  get weekLabels(): string[] {
    return [
      '',
      ...Array.from({ length: 7 }, (_, i) => TimeHelper.formatWeekday(CalendarDay.of(2024, 1, 7 + i))),
    ]
  },

  /** Returns the current time for file names, such as "20240105093007". */
  getNowFileName: (): string => toWallClock(now()).toISOString().slice(0, 19).replace(/\D/g, ''),
}
