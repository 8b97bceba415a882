import { afterEach, expect, test } from 'vitest'
import { CalendarDay } from './calendar_day.ts'
import { setClockOffset, startClockAt } from './clock.ts'
import { VomoFestival } from './vomo_festival.ts'

const zone = process.env.TZ

afterEach(() => {
  process.env.TZ = zone
  setClockOffset(0)
})

const birthday = CalendarDay.of(1990, 5, 3)
const unknown = 0 as CalendarDay

test.each([
  ['2026-02-14', '🌹'],
  ['2024-02-14', '🏮'], // also the fifth day of the lunar year
  ['2024-02-09', '🧨'], // the last day of a month of 30
  ['2026-02-16', '🧨'], // the last day of a month of 29
  ['2026-02-22', ''],
  ['2027-02-05', '🧨'], // Node.js begins this lunar year a day late
  ['2027-02-06', '🏮'],
  ['2030-02-02', '🧨'], // and this one a day early
  ['2023-02-05', '🏮'],
  ['2023-04-20', ''], // the first of the third month, after a leap month
  ['2025-08-09', ''], // the fifteenth of a leap month
  ['2026-11-01', '🎃'],
  ['2026-05-03', '🎂'],
  ['2026-05-25', '🎂'], // born on the ninth day of the fourth month
  ['2026-09-10', '👩🏻‍🏫'],
])('gives an entry of %s the symbol "%s"', (day, sign) => {
  startClockAt(`${day}T21:00:00+08:00`)
  expect(VomoFestival.festival(birthday)).toBe(sign)
  expect(VomoFestival.festival(unknown)).toBe(sign === '🎂' ? '' : sign)
})

test('finds the birthday in every time zone', () => {
  process.env.TZ = 'America/New_York'
  const on = (day: string) => {
    startClockAt(`${day}T21:00:00-04:00`)
    return VomoFestival.festival(birthday)
  }
  expect(['2026-05-02', '2026-05-03', '2026-05-04'].map(on)).toEqual(['', '🎂', ''])
})

test('shows fireworks at the lunar New Year, and snow at Christmas', () => {
  const on = (day: string, which: 'firework' | 'isChristmas') => {
    startClockAt(`${day}T00:30:00+08:00`)
    return VomoFestival[which]
  }
  const days = ['2026-02-15', '2026-02-16', '2026-02-21', '2026-02-22', '2026-03-03']
  expect(days.map((day) => on(day, 'firework'))).toEqual([false, true, true, false, true])
  const winter = ['2026-12-23', '2026-12-24', '2026-12-25', '2026-12-26']
  expect(winter.map((day) => on(day, 'isChristmas'))).toEqual([false, true, true, false])
})
