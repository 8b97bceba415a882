import { aDay } from './durations.ts'
import type { Instant } from './instant.ts'
import { toWallClock } from './wall_clock.ts'

/** A calendar day: a date in the user's time zone, stored as midnight of the same date in UTC. */
export type CalendarDay = number & { readonly kind: 'day' }

export const CalendarDay = {
  /**
   * Returns the day with the given year, month and day of the month. Months count from 1. `Date.UTC` isn't used, because it
   * would read the year 24 as 1924.
   */
  of(year: number, month: number, day: number): CalendarDay {
    return new Date(0).setUTCFullYear(year, month - 1, day) as CalendarDay
  },

  /** Returns the day on which an instant lies in the user's time zone. */
  ofInstant(instant: Instant): CalendarDay {
    return toWallClock(instant).setUTCHours(0, 0, 0, 0) as CalendarDay
  },

  year: (day: CalendarDay): number => new Date(day).getUTCFullYear(),

  /** Returns the month of a day, from 1 to 12. */
  month: (day: CalendarDay): number => new Date(day).getUTCMonth() + 1,

  dayOfMonth: (day: CalendarDay): number => new Date(day).getUTCDate(),

  /** Returns the day that is `count` days later. In this form every day has 24 hours, while a local day can have 23 or 25. */
  addDays(day: CalendarDay, count: number): CalendarDay {
    return (day + count * aDay) as CalendarDay
  },
}
