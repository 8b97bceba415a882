/*
 * Checks the conversion between instants, calendar days and local time, and the texts made from
 * them in English and Chinese. Time zone, app clock and language are shared by the whole process,
 * so tests change them first and the hook after each test puts them back. Tests that set no zone
 * rely on the one the run starts with, which has to be eight hours ahead of UTC for the expected
 * dates and times.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest'
import { type Language, setCurrentLanguage } from '#common/texts/language.ts'
import { CalendarDay } from './calendar_day.ts'
import { setClockOffset, startClockAt } from './clock.ts'
import type { Instant } from './instant.ts'
import { TimeHelper } from './time_helper.ts'

const instant = (text: string) => Date.parse(text) as Instant
const zone = process.env.TZ

beforeEach(() => setCurrentLanguage('en'))

afterEach(() => {
  process.env.TZ = zone
  setClockOffset(0)
  setCurrentLanguage('zh')
})

test('uses the local date, not the UTC date', () => {
  // In UTC this is 16:30 on 29 February, so a date taken from UTC would be a day early.
  startClockAt('2024-03-01T00:30:00+08:00')
  expect(TimeHelper.getUtcDate()).toBe(CalendarDay.of(2024, 3, 1))
  expect(TimeHelper.getLocalTime()).toEqual({ hour: 0, minute: 30 })
  // The seconds are left open because the clock runs on from the time set.
  expect(TimeHelper.getNowFileName()).toMatch(/^202403010030\d\d$/)

  process.env.TZ = 'America/New_York'
  // The clock still shows the same instant, which in New York is 11:30 on the day before.
  expect(TimeHelper.getUtcDate()).toBe(CalendarDay.of(2024, 2, 29))
})

test('converts every day of a year to local midnight and back', () => {
  // New York and Lord Howe switch to summer time at two o'clock at night, Santiago and Cairo exactly at midnight.
  for (const place of ['America/New_York', 'Australia/Lord_Howe', 'America/Santiago', 'Africa/Cairo']) {
    process.env.TZ = place
    // 2024 is a leap year, so 366 steps reach 31 December.
    for (let i = 0; i < 366; i++) {
      const day = CalendarDay.addDays(CalendarDay.of(2024, 1, 1), i)
      const midnight = TimeHelper.millisToLocalDate(day)
      // `CalendarDay.of` carries surplus days over, so 32 January is 1 February. This confirms
      // that the conversion to local time left `day` itself unchanged.
      expect(day, `${place} ${midnight}`).toBe(CalendarDay.of(2024, 1, 1 + i))
      // Where the clock skips midnight, the result must still lie on the same date, or the way
      // back would give the day before.
      expect(CalendarDay.ofInstant(midnight.getTime() as Instant), `${place} ${midnight}`).toBe(day)
    }
  }
})

test('keeps years before 100', () => {
  const day = CalendarDay.of(24, 3, 15)
  expect(new Date(day).toISOString()).toBe('0024-03-15T00:00:00.000Z')
  // The way back must keep the year too, as a two-digit year easily turns into 1924.
  expect(CalendarDay.ofInstant(TimeHelper.millisToLocalDate(day).getTime() as Instant)).toBe(day)
})

test.each([
  ['the last minute before summer time', '2024-03-10T06:59:00Z', '3/10/2024 01:59'],
  ['the first minute of summer time', '2024-03-10T07:00:00Z', '3/10/2024 03:00'],
  ['the end of the short day', '2024-03-11T03:59:00Z', '3/10/2024 23:59'],
  ['the first 01:30 of the long day', '2024-11-03T05:30:00Z', '11/3/2024 01:30'],
  ['the second 01:30', '2024-11-03T06:30:00Z', '11/3/2024 01:30'],
  ['the end of the long day', '2024-11-04T04:59:00Z', '11/3/2024 23:59'],
])('formats times in New York: %s', (_, text, shown) => {
  process.env.TZ = 'America/New_York'
  // Two instants an hour apart both show 01:30 in November, so the text can't be turned back into
  // an instant.
  expect(TimeHelper.formatFullTime(instant(text))).toBe(shown)
})

test('finds the last day of a month, also in leap years', () => {
  for (const [year, last] of [
    [1900, 28],
    [2000, 29],
    [2023, 28],
    [2024, 29],
  ] as const) {
    // 1900 is divisible by 100 but not by 400, so it has no 29 February, while 2000 has one.
    expect(TimeHelper.getMonthLastDate(CalendarDay.of(year, 2, 5))).toBe(CalendarDay.of(year, 2, last))
  }
  expect(TimeHelper.getMonthLastDate(CalendarDay.of(2024, 12, 31))).toBe(CalendarDay.of(2024, 12, 31))
  expect(TimeHelper.getMonthFirstDay(CalendarDay.of(2024, 2, 29))).toBe(CalendarDay.of(2024, 2, 1))
  expect(CalendarDay.addDays(CalendarDay.of(2024, 2, 28), 5)).toBe(CalendarDay.of(2024, 3, 4))
})

test('compares only the requested parts of two dates', () => {
  const day = CalendarDay.of(2024, 3, 5)
  // The functions are taken off the object, so they must work without `this`.
  const { isSameMonth, isSameYear, isSameYearMonth, isSameMD } = TimeHelper
  // Gives 1 or 0 per function, in the order of the list.
  const compare = (other: CalendarDay) =>
    [isSameMonth, isSameYear, isSameYearMonth, isSameMD].map((same) => Number(same(other, day)))
  expect(compare(CalendarDay.of(2024, 4, 5))).toEqual([0, 1, 0, 0])
  // The month alone and month with day ignore the year, so March 2023 matches March 2024.
  expect(compare(CalendarDay.of(2023, 3, 5))).toEqual([1, 0, 0, 1])
  expect(compare(CalendarDay.of(2024, 3, 6))).toEqual([1, 1, 1, 0])
  expect(compare(day)).toEqual([1, 1, 1, 1])
})

describe.each<[Language, Record<string, string>, string[], string[]]>([
  [
    'en',
    {
      formatY: '2024',
      formatMD: 'Jan 5',
      formatYMD: '1/5/2024',
      formatShortDate: 'Jan 5, 2024',
      formatFullYMD: '2024Jan 5',
      formatYM: '1/2024',
      formatMonth: 'January 2024',
      formatM: 'Jan',
      formatWeekday: 'Fri',
    },
    ['09:30', '9:30 AM', '00:05', '12:05 AM', '1/5/2024 00:05'],
    ['Sun', 'Sat'],
  ],
  [
    'zh',
    {
      formatY: '2024年',
      formatMD: '1月5日',
      formatYMD: '2024/1/5',
      formatShortDate: '2024年1月5日',
      formatFullYMD: '2024年1月5日',
      formatYM: '2024/1',
      formatMonth: '2024年1月',
      formatM: '1月',
      formatWeekday: '周五',
    },
    ['09:30', '上午9:30', '00:05', '上午12:05', '2024/1/5 00:05'],
    ['周日', '周六'],
  ],
])('texts in %s', (language, dates, times, labels) => {
  // Runs after the outer `beforeEach`, and so replaces the English set there.
  beforeEach(() => setCurrentLanguage(language))

  test('formats dates', () => {
    for (const [name, text] of Object.entries(dates)) {
      // The cast lets one type stand for the functions named in the table, which are called here
      // with just a day.
      const format = TimeHelper[name as 'formatY']
      expect(format(CalendarDay.of(2024, 1, 5)), name).toBe(text)
    }
  })

  test('formats times, also just after midnight', () => {
    const morning = instant('2024-01-05T09:30:00+08:00')
    const night = instant('2024-01-05T00:05:00+08:00')
    const { formatTime, formatFullTime } = TimeHelper
    expect([
      formatTime(morning),
      formatTime(morning, false),
      formatTime(night),
      formatTime(night, false),
      formatFullTime(night),
    ]).toEqual(times)
  })

  test('starts weekday labels at index 1', () => {
    const { weekLabels } = TimeHelper
    // Sunday is at 1 and Saturday at 7, hence a length of 8.
    expect([weekLabels.length, weekLabels[1], weekLabels[7]]).toEqual([8, ...labels])
  })
})

// The type check fails if the marked line ever compiles. When run, the instant is formatted by its
// UTC date, 4 January, which is the mistake that the separate types prevent.
test('rejects a timestamp as a day at compile time', () => {
  // @ts-expect-error
  expect(TimeHelper.formatYMD(instant('2024-01-05T00:05:00+08:00'))).toBe('1/4/2024')
})
