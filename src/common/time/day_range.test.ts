/*
 * Checks how stored dates and filter choices become a first and last calendar day, with the
 * morning and evening of 1 May 2026 as "now" in four time zones. Each case sets the zone before it
 * builds and starts the clock, because both steps depend on it.
 */
import { afterEach, expect, test } from 'vitest'
import { CalendarDay } from './calendar_day.ts'
import { setClockOffset, startClockAt } from './clock.ts'
import { dayOfStoredTime, firstAndLastDay, presetDayRange } from './day_range.ts'
import { aDay } from './durations.ts'
import type { Instant } from './instant.ts'

const zone = process.env.TZ

afterEach(() => {
  process.env.TZ = zone
  setClockOffset(0)
})

const first = CalendarDay.of(2026, 5, 1)

test.each(
  ['Asia/Shanghai', 'America/New_York', 'UTC', 'Pacific/Auckland'].flatMap((place) =>
    [7, 21].map((hour) => [place, hour] as const),
  ),
)('ends every date range today in %s at %i o’clock', (place, hour) => {
  process.env.TZ = place
  // `Date` counts months from 0, so 4 is May. At 7:00 in Shanghai it is still 30 April in UTC, and
  // at 21:00 in New York already 2 May.
  const now = new Date(2026, 4, 1, hour).getTime() as Instant
  startClockAt(new Date(now).toISOString())

  expect(dayOfStoredTime(now)).toBe(first)
  expect(dayOfStoredTime(first)).toBe(first)
  expect(firstAndLastDay({ startDate: CalendarDay.of(2026, 4, 3) })).toEqual([
    CalendarDay.of(2026, 4, 3),
    first,
  ])
  expect(firstAndLastDay({ endDate: now })).toEqual([Number.MIN_SAFE_INTEGER, first])
  expect(firstAndLastDay({})).toBeNull()
  // For the last week, an older app version stored two instants: the moment of the tap, and six times 24 hours before it.
  expect(firstAndLastDay({ startDate: (now - 6 * aDay) as Instant, endDate: now })).toEqual([
    CalendarDay.of(2026, 4, 25),
    first,
  ])
  // Today counts as one of the seven days, so the start is six days back.
  expect(presetDayRange('pastWeek')).toEqual({ startDate: CalendarDay.of(2026, 4, 25), endDate: first })
  expect(presetDayRange('thisMonth')).toEqual({ startDate: first, endDate: first })
  expect(presetDayRange('thisYear')).toEqual({ startDate: CalendarDay.of(2026, 1, 1), endDate: first })
})
