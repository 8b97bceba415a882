import { clamp } from '#common/numbers/clamp.ts'
import { DayMs } from '#common/time/day_ms.ts'

/** The date that the three wheels show. It may not exist, like 31 April. */
export interface WheelDate {
  readonly year: number
  readonly month: number
  readonly day: number
}

interface Bounds {
  readonly minimumDate: DayMs
  readonly maximumDate: DayMs
}

export const WheelDate = {
  of(day: DayMs): WheelDate {
    const date = new Date(day)
    return { year: date.getUTCFullYear(), month: date.getUTCMonth() + 1, day: date.getUTCDate() }
  },

  /** Returns the nearest day that exists and is within the bounds. */
  nearestDay({ year, month, day }: WheelDate, { minimumDate, maximumDate }: Bounds): DayMs {
    const lastOfMonth = DayMs.of(year, month + 1, 0)
    const existing = Math.min(DayMs.of(year, month, day), lastOfMonth)
    return clamp(existing, minimumDate, maximumDate) as DayMs
  },

  /** Returns the day of the date, or undefined if it doesn't exist or is outside the bounds. */
  dayOf(date: WheelDate, bounds: Bounds): DayMs | undefined {
    const day = WheelDate.nearestDay(date, bounds)
    return day === DayMs.of(date.year, date.month, date.day) ? day : undefined
  },
}
