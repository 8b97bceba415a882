/*
 * Checks percentage and days left on sample days, among them the last day of a leap year.
 */
import { expect, test } from 'vitest'
import { CalendarDay } from './calendar_day.ts'
import { yearProgress } from './year_progress.ts'

// Up to 1 percent the result is text: 1/365 gives "0.3", while 9/365 gives the number 2.
test.each([
  [2026, 1, 1, '0.0', 365],
  [2026, 1, 2, '0.3', 364],
  [2026, 1, 10, 2, 356],
  [2026, 7, 1, 49, 184],
  [2026, 10, 24, 81, 69],
  [2024, 12, 31, 99, 1],
])('returns the year progress of %i-%i-%i: %s percent', (year, month, day, percent, left) => {
  expect(yearProgress(CalendarDay.of(year, month, day))).toMatchObject({ year, percent, left })
})
