import { clamp } from '#common/numbers/clamp.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'

/** The date that the three wheels of a date picker show. It may not exist, like 31 April. */
export interface PossiblyInvalidDate {
  readonly year: number
  readonly month: number
  readonly day: number
}

interface Bounds {
  readonly minimumDate: CalendarDay
  readonly maximumDate: CalendarDay
}

export const PossiblyInvalidDate = {
  of(day: CalendarDay): PossiblyInvalidDate {
    const date = new Date(day)
    return { year: date.getUTCFullYear(), month: date.getUTCMonth() + 1, day: date.getUTCDate() }
  },

  /** Returns the day that is nearest to the date on the wheels, exists and is within the bounds. */
  nearestDay({ year, month, day }: PossiblyInvalidDate, { minimumDate, maximumDate }: Bounds): CalendarDay {
    const lastOfMonth = CalendarDay.of(year, month + 1, 0)
    const existing = Math.min(CalendarDay.of(year, month, day), lastOfMonth)
    return clamp(existing, minimumDate, maximumDate) as CalendarDay
  },

  /** Returns the day for the date on the wheels, or undefined if that date doesn't exist or is outside the bounds. */
  dayOf(date: PossiblyInvalidDate, bounds: Bounds): CalendarDay | undefined {
    const day = PossiblyInvalidDate.nearestDay(date, bounds)
    return day === CalendarDay.of(date.year, date.month, date.day) ? day : undefined
  },
}
