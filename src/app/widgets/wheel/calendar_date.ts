import { DayMs } from '#common/time/day_ms.ts'

/** What the three wheels of a date show. It need not exist: there is no 31 April. */
export interface CalendarDate {
  readonly year: number
  readonly month: number
  readonly day: number
}

interface Bounds {
  readonly minimumDate: DayMs
  readonly maximumDate: DayMs
}

export const CalendarDate = {
  of(day: DayMs): CalendarDate {
    const date = new Date(day)
    return { year: date.getUTCFullYear(), month: date.getUTCMonth() + 1, day: date.getUTCDate() }
  },

  /** The day nearest to the date that exists and may be chosen. */
  nearestDay({ year, month, day }: CalendarDate, { minimumDate, maximumDate }: Bounds): DayMs {
    const lastOfMonth = DayMs.of(year, month + 1, 0)
    const existing = Math.min(DayMs.of(year, month, day), lastOfMonth)
    return Math.max(minimumDate, Math.min(maximumDate, existing)) as DayMs
  },

  /** The day itself, when it exists and may be chosen. */
  dayOf(date: CalendarDate, bounds: Bounds): DayMs | undefined {
    const day = CalendarDate.nearestDay(date, bounds)
    return day === DayMs.of(date.year, date.month, date.day) ? day : undefined
  },
}
