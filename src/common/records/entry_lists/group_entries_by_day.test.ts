/*
 * Checks the grouping of entries by day and the list of one date across several years. The tests
 * share four outlines and turn each resulting day into a short text, so that the order of days and
 * of entries shows in one comparison.
 */
import { expect, test } from 'vitest'
import { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import type { DiaryOutline } from './diary_outline.ts'
import { type DayWithEntries, groupEntriesByDay, sameDateInYears } from './group_entries_by_day.ts'

const createOutline = (id: string, date: CalendarDay, time: number): DiaryOutline => ({
  id,
  date,
  time: time as Instant,
  commentTime: 0 as Instant,
  star: 0,
  wordCount: 0,
  imageCount: 0,
  isCapsule: false,
})

/**
 * Entries a and c share a day, with times 3 and 2, so their order must flip with the direction.
 */
const diaries = [
  createOutline('a', CalendarDay.of(2022, 3, 5), 3),
  createOutline('b', CalendarDay.of(2024, 3, 5), 1),
  createOutline('c', CalendarDay.of(2022, 3, 5), 2),
  createOutline('before', CalendarDay.of(2019, 3, 5), 1),
]

/**
 * Formats the day in UTC. A day without entries ends in a space.
 */
const texts = (days: readonly DayWithEntries[]) =>
  days.map(
    ({ date, diaries }) => `${new Date(date).toISOString().slice(0, 10)} ${diaries.map(({ id }) => id)}`,
  )

test('sorts days and their entries in the same direction', () => {
  expect(texts(groupEntriesByDay(diaries, true))).toEqual([
    '2024-03-05 b',
    '2022-03-05 a,c',
    '2019-03-05 before',
  ])
  expect(texts(groupEntriesByDay(diaries, false))).toEqual([
    '2019-03-05 before',
    '2022-03-05 c,a',
    '2024-03-05 b',
  ])
})

test('lists every year, also without entries or without 29 February', () => {
  // The entry from 2019 lies before the first year and is left out.
  expect(
    texts(sameDateInYears(CalendarDay.of(2024, 3, 5), { first: 2021, last: 2024 }, diaries, true)),
  ).toEqual(['2024-03-05 b', '2023-03-05 ', '2022-03-05 a,c', '2021-03-05 '])
  const leapDay = sameDateInYears(CalendarDay.of(2024, 2, 29), { first: 2023, last: 2024 }, [], false)
  expect(texts(leapDay)).toEqual(['2023-03-01 ', '2024-02-29 '])
  // With `first` after `last`, no year is visited and no entry is in range.
  expect(sameDateInYears(CalendarDay.of(2024, 3, 5), { first: 2025, last: 2024 }, diaries, true)).toEqual([])
})
