import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** A year or a month for which statistics are shown. */
export interface Period {
  readonly year: number
  readonly month?: number
}

/** A part of a period in the statistics: a month of a year, or a day of a month. */
export interface PartOfPeriod {
  /** Label below the bar of this month or day in a chart. It can be empty. */
  readonly label: string
  readonly name: string
  readonly first: CalendarDay
  readonly last: CalendarDay
}

export const Period = {
  first: ({ year, month = 1 }: Period): CalendarDay => CalendarDay.of(year, month, 1),

  last: ({ year, month = 12 }: Period): CalendarDay =>
    TimeHelper.getMonthLastDate(CalendarDay.of(year, month, 1)),

  parts(period: Period): readonly PartOfPeriod[] {
    const { year, month } = period
    if (month === undefined) {
      return Array.from({ length: 12 }, (_, index) => {
        const monthPeriod = { year, month: index + 1 }
        return {
          label: `${index + 1}`,
          name: `${year}/${index + 1}`,
          first: Period.first(monthPeriod),
          last: Period.last(monthPeriod),
        }
      })
    }
    const count = CalendarDay.dayOfMonth(Period.last(period))
    return Array.from({ length: count }, (_, index) => {
      const number = index + 1
      const day = CalendarDay.of(year, month, number)
      // A chart only has room for the number of every fifth day. The last day of the month must always have its number.
      const hasLabel = number === 1 || number === count || (number % 5 === 0 && number <= 25)
      return {
        label: hasLabel ? `${number}` : '',
        name: `${year}/${month}/${number}`,
        first: day,
        last: day,
      }
    })
  },
}
