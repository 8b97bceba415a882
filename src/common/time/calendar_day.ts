import { aDay } from './durations.ts'
import type { Instant } from './instant.ts'
import { toWallClock } from './wall_clock.ts'

/** A calendar day: a date in the user's time zone, stored as midnight of the same date in UTC. */
export type CalendarDay = number & { readonly kind: 'day' }

export const CalendarDay = {
  /** Returns the day with this date. Months count from 1. `Date.UTC` would read the year 24 as 1924. */
  of(year: number, month: number, day: number): CalendarDay {
    return new Date(0).setUTCFullYear(year, month - 1, day) as CalendarDay
  },

  /** Returns the date in the user's time zone at an instant. */
  ofInstant(instant: Instant): CalendarDay {
    return toWallClock(instant).setUTCHours(0, 0, 0, 0) as CalendarDay
  },

  year: (day: CalendarDay): number => new Date(day).getUTCFullYear(),

  /** Returns the month, from 1 to 12. */
  month: (day: CalendarDay): number => new Date(day).getUTCMonth() + 1,

  dayOfMonth: (day: CalendarDay): number => new Date(day).getUTCDate(),

  /** Days stored as `CalendarDay` always have 24 hours; a local day can have 23 or 25. */
  addDays(day: CalendarDay, count: number): CalendarDay {
    return (day + count * aDay) as CalendarDay
  },
}
