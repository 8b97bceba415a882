import { aDay } from './durations.ts'
import type { Millis } from './millis.ts'
import { wallClock } from './wall_clock.ts'

/** A calendar day: its date in the person's own time zone, written down as that date's midnight in UTC. */
export type DayMs = number & { readonly kind: 'day' }

export const DayMs = {
  /** Months count from 1. `Date.UTC` would take the year 24 for 1924. */
  of(year: number, month: number, day: number): DayMs {
    return new Date(0).setUTCFullYear(year, month - 1, day) as DayMs
  },

  /** The day that the person's calendar shows at an instant. */
  ofInstant(instant: Millis): DayMs {
    return wallClock(instant).setUTCHours(0, 0, 0, 0) as DayMs
  },

  year: (day: DayMs): number => new Date(day).getUTCFullYear(),

  /** 1 to 12. */
  month: (day: DayMs): number => new Date(day).getUTCMonth() + 1,

  dayOfMonth: (day: DayMs): number => new Date(day).getUTCDate(),

  /** Every written-down day has 24 hours; a local one can have 23 or 25. */
  addDays(day: DayMs, count: number): DayMs {
    return (day + count * aDay) as DayMs
  },
}
