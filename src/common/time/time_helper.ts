import { CalendarDay } from './calendar_day.ts'
import { now } from './clock.ts'
import { formatLocalizedDate } from './format_localized_date.ts'
import type { Instant } from './instant.ts'
import { toWallClock } from './wall_clock.ts'

/** A time of day, without a date. */
export interface TimeOfDay {
  readonly hour: number
  readonly minute: number
}

/**
 * Functions for dates and times in the whole app. Those for dates take a `CalendarDay`, those for times an `Instant`.
 * `CalendarDay.ofInstant` converts an instant to its day.
 */
export const TimeHelper = {
  /** Returns today's date in the user's time zone. */
  getUtcDate: (): CalendarDay => CalendarDay.ofInstant(now()),

  getLocalTime(): TimeOfDay {
    const clock = toWallClock(now())
    return { hour: clock.getUTCHours(), minute: clock.getUTCMinutes() }
  },

  /** 1 January 2000. This day stands for "no date", and is the first one that date pickers and calendars offer. */
  defaultMinDate: CalendarDay.of(2000, 1, 1),

  /** Returns the first moment of a day in the user's time zone. */
  millisToLocalDate(day: CalendarDay): Date {
    // The year is set separately, because `new Date(24, …)` would be in 1924.
    const date = new Date(2000, 0)
    date.setFullYear(CalendarDay.year(day), CalendarDay.month(day) - 1, CalendarDay.dayOfMonth(day))
    return date
  },

  /** Whether two days are in the same month, such as May. Their years may differ. */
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

  /** Formats the year of a day: "2024" in English, "2024年" in Chinese. */
  formatY: (day: CalendarDay): string => formatLocalizedDate('year', day),

  /** Formats month and day of a date: "Jan 5" in English, "1月5日" in Chinese. */
  formatMD: (day: CalendarDay): string => formatLocalizedDate('monthAndDay', day),

  /** Formats a date in numbers: "1/5/2024" in English, "2024/1/5" in Chinese. Unfit for file names because of its slashes. */
  formatYMD: (day: CalendarDay): string => formatLocalizedDate('compactDate', day),

  /** Formats a date with a short month name: "Jan 5, 2024" in English, "2024年1月5日" in Chinese. */
  formatShortDate: (day: CalendarDay): string => formatLocalizedDate('shortDate', day),

  /** Formats a date with the year first: "2024Jan 5" in English, "2024年1月5日" in Chinese. */
  formatFullYMD: (day: CalendarDay): string => TimeHelper.formatY(day) + TimeHelper.formatMD(day),

  /** Formats year and month of a date in numbers: "1/2024" in English, "2024/1" in Chinese. */
  formatYM: (day: CalendarDay): string => formatLocalizedDate('yearAndMonth', day),

  /** Formats year and month of a date: "January 2024" in English, "2024年1月" in Chinese. */
  formatMonth: (day: CalendarDay): string => formatLocalizedDate('monthOfYear', day),

  /** Formats the month of a date: "Jan" in English, "1月" in Chinese. */
  formatM: (day: CalendarDay): string => formatLocalizedDate('month', day),

  /** Formats the weekday of a date: "Fri" in English, "周五" in Chinese. */
  formatWeekday: (day: CalendarDay): string => formatLocalizedDate('weekday', day),

  /** Formats the date of an instant in numbers: "1/5/2024" in English, "2024/1/5" in Chinese. */
  formatYMDByMs: (instant: Instant): string => TimeHelper.formatYMD(CalendarDay.ofInstant(instant)),

  /** Formats the time of day of an instant: "09:30", or on a 12-hour clock "9:30 AM" in English and "上午9:30" in Chinese. */
  formatTime: (instant: Instant, alwaysUse24HourFormat = true): string =>
    formatLocalizedDate(alwaysUse24HourFormat ? 'time' : 'timeWithPeriod', toWallClock(instant)),

  /** Formats date and time of an instant: "1/5/2024 09:30" in English, "2024/1/5 09:30" in Chinese. */
  formatFullTime: (instant: Instant): string =>
    `${TimeHelper.formatYMDByMs(instant)} ${TimeHelper.formatTime(instant)}`,

  /** Short names of the weekdays in the language of the app, from Sunday at index 1 to Saturday at index 7. */
  get weekLabels(): string[] {
    return [
      '',
      ...Array.from({ length: 7 }, (_, i) => TimeHelper.formatWeekday(CalendarDay.of(2024, 1, 7 + i))),
    ]
  },

  /** Returns the current date and time for file names, such as "20240105093007". */
  getNowFileName: (): string => toWallClock(now()).toISOString().slice(0, 19).replace(/\D/g, ''),
}
