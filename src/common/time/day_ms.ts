import { aDay } from './durations.ts'
import type { Millis } from './millis.ts'
import { toWallClock } from './wall_clock.ts'

/** A calendar day: a date in the user's time zone, stored as midnight of the same date in UTC. */
export type DayMs = number & { readonly kind: 'day' }

export const DayMs = {
  /** Returns the day with this date. Months count from 1. `Date.UTC` would read the year 24 as 1924. */
  of(year: number, month: number, day: number): DayMs {
    return new Date(0).setUTCFullYear(year, month - 1, day) as DayMs
  },

  /** Returns the date in the user's time zone at an instant. */
  ofInstant(instant: Millis): DayMs {
    return toWallClock(instant).setUTCHours(0, 0, 0, 0) as DayMs
  },

  year: (day: DayMs): number => new Date(day).getUTCFullYear(),

  /** Returns the month, from 1 to 12. */
  month: (day: DayMs): number => new Date(day).getUTCMonth() + 1,

  dayOfMonth: (day: DayMs): number => new Date(day).getUTCDate(),

  /** Days stored as `DayMs` always have 24 hours; a local day can have 23 or 25. */
  addDays(day: DayMs, count: number): DayMs {
    return (day + count * aDay) as DayMs
  },
}
