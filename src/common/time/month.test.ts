/*
 * Checks how a month is cut into calendar weeks and how a range of dates becomes a list of months.
 */
import { expect, test } from 'vitest'
import { CalendarDay } from './calendar_day.ts'
import { firstDaysOfMonths, weeksOfMonth } from './month.ts'

const text = (day: CalendarDay | undefined) => day !== undefined && new Date(day).toISOString().slice(0, 10)

test.each([
  ['six weeks', [2026, 8], 0, 6, '2026-07-26', '2026-09-05'],
  ['four weeks', [2026, 2], 0, 4, '2026-02-01', '2026-02-28'],
  ['weeks from Monday on', [2026, 2], 1, 5, '2026-01-26', '2026-03-01'],
  ['a leap year', [2024, 2], 0, 5, '2024-01-28', '2024-03-02'],
] as const)('splits a month into weeks: %s', (_, [year, month], firstWeekday, count, first, last) => {
  // With Monday first, February 2026 needs six leading days, since the 1st is a Sunday: (0 - 1 +
  // 7) % 7 = 6.
  const weeks = weeksOfMonth(CalendarDay.of(year, month, 15), firstWeekday)
  expect([weeks.length, text(weeks[0]?.[0]), text(weeks.at(-1)?.[6])]).toEqual([count, first, last])
})

test('lists months across the end of a year', () => {
  // Months 13 and 14 of 2025 carry over into 2026.
  expect(firstDaysOfMonths(CalendarDay.of(2025, 11, 30), CalendarDay.of(2026, 2, 1)).map(text)).toEqual([
    '2025-11-01',
    '2025-12-01',
    '2026-01-01',
    '2026-02-01',
  ])
})
