/*
 * Checks the conversion between wheel dates and days against fixed bounds, whose upper end falls
 * within a month.
 */
import { expect, test } from 'vitest'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { PossiblyInvalidDate } from './possibly_invalid_date.ts'

const bounds = { minimumDate: CalendarDay.of(2000, 1, 1), maximumDate: CalendarDay.of(2024, 3, 10) }

test('replaces a date that does not exist or is out of range by the nearest day that can be chosen', () => {
  const cases: [shown: string, day: string][] = [
    ['2023-04-31', '2023-04-30'],
    ['2023-02-31', '2023-02-28'],
    ['2024-02-31', '2024-02-29'],
    ['2024-03-31', '2024-03-10'],
    ['2024-12-24', '2024-03-10'],
    ['1999-12-31', '2000-01-01'],
  ]
  for (const [shown, day] of cases) {
    const [year = 0, month = 0, dayOfMonth = 0] = shown.split('-').map(Number)
    const date = { year, month, day: dayOfMonth }
    // `Date.parse` reads a date without a time as midnight UTC. The second argument of `expect`
    // names the failing case.
    expect(PossiblyInvalidDate.nearestDay(date, bounds), shown).toBe(Date.parse(day))
    expect(PossiblyInvalidDate.dayOf(date, bounds), shown).toBeUndefined()
  }
})

test('both bounds can be chosen in any time zone', () => {
  for (const zone of ['America/Los_Angeles', 'Pacific/Kiritimati']) {
    // One zone is behind UTC and one ahead. In Los Angeles, midnight UTC on 1 January 2000 is
    // still 31 December, so reading local date parts would fail here.
    process.env.TZ = zone
    for (const day of [bounds.minimumDate, bounds.maximumDate])
      expect(PossiblyInvalidDate.dayOf(PossiblyInvalidDate.of(day), bounds)).toBe(day)
  }
  process.env.TZ = 'Asia/Shanghai'
})
