/*
 * Checks the statistics of a period against small diaries built for each test, and the comparison
 * of word counts with books. The cases lie where counting easily goes wrong: the first and last
 * days of a period, deleted rows, and parent tags. `numbersOf` turns a year or month into the two
 * days that the query takes.
 */
import { expect, test } from 'vitest'
import { compareWithFamousBooks } from '#common/records/statistics/compare_with_famous_books.ts'
import { Period } from '#common/records/statistics/period.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { rowOf, testDiary } from '#core/db/test_diary.ts'

const { diary, comment, tag, rel } = rowOf

const numbersOf = (db: Awaited<ReturnType<typeof testDiary>>, period: Period) =>
  db.diaryPieceDao.getPeriodStatistics(Period.first(period), Period.last(period))

test('counts exactly the days of a year or month', async () => {
  const edges = [
    [2023, 12, 31],
    [2024, 1, 1],
    [2024, 2, 29],
    [2024, 12, 31],
    [2025, 1, 1],
  ] as const
  const days = edges.map(([year, month, day]) => CalendarDay.of(year, month, day))
  // The word counts are 1, 10, 100, 1000 and 10000, so each number identifies its day. The year
  // 2024 must give the middle three; a 1 or 10000 would mean that a neighbouring year got in.
  const db = await testDiary({
    diaries: days.map((date, index) => diary(`${index}`, { date, wordCount: 10 ** index })),
  })
  const countOf = (period: Period) => numbersOf(db, period).basic.diaryCount
  expect([2023, 2024, 2025].map((year) => countOf({ year }))).toEqual([1, 3, 1])
  expect([1, 2, 3, 12].map((month) => countOf({ year: 2024, month }))).toEqual([1, 1, 0, 1])
  expect(numbersOf(db, { year: 2024 }).words).toEqual([
    { date: days[1], count: 10 },
    { date: days[2], count: 100 },
    { date: days[3], count: 1000 },
  ])
  const dayLabels = (month: number) =>
    Period.parts({ year: 2024, month }).flatMap(({ label }) => (label ? Number(label) : []))
  // The last day of the month has a label of its own: 29 in a leap February, and 31 in January,
  // where no 30 is shown.
  expect([dayLabels(2), dayLabels(1)]).toEqual([
    [1, 5, 10, 15, 20, 25, 29],
    [1, 5, 10, 15, 20, 25, 31],
  ])
})

test('counts no deleted rows, and a tag without its child tags', async () => {
  const db = await testDiary({
    diaries: [
      diary('a', {
        time: 1 as Instant,
        wordCount: 300,
        mood: '🌧',
        location: 'Pier',
        star: 0.5,
        imageCount: 2,
      }),
      diary('b', { wordCount: 200, mood: '🌱' }),
      diary('c', { mood: '🌱' }),
      diary('d', { mood: '🌧', location: 'Lake' }),
      diary('gone', { wordCount: 9, mood: '🌱', location: 'Lake', deleted: true }),
    ],
    comments: [
      comment('1', 'a', { comment: 'ten letter' }),
      comment('2', 'a', { comment: 'x', deleted: true }),
      comment('3', 'gone', { comment: 'x' }),
    ],
    tags: [tag('up'), tag('down', { parentTagId: 'up' }), tag('left', { deleted: true })],
    rels: [
      rel('a#up'),
      rel('a#down'),
      rel('b#down'),
      rel('c#left'),
      rel('gone#up'),
      rel('d#up', { diaryDeleted: true }),
    ],
  })
  const { basic, words, moods, locations, tags } = numbersOf(db, { year: 2024 })
  // The 510 words are 300 and 200 from the entries `a` and `b`, plus 10 for "ten letter", counted
  // in characters with its space. The other two comments drop out, one being deleted itself and
  // one belonging to a deleted entry. Half a star is enough for `starredCount`.
  expect(basic).toEqual({
    dayCount: 1,
    diaryCount: 4,
    wordCount: 510,
    tagCount: 2,
    imageCount: 2,
    moodCount: 4,
    locationCount: 2,
    commentCount: 1,
    starredCount: 1,
  })
  // The words of each day leave out comments, hence 500 and not 510.
  expect(words).toMatchObject([{ count: 500 }])
  // Both moods occur twice, so the tie is decided by first use: entry `a` has the time 1, which
  // puts its mood first, and its place likewise.
  expect(moods.map(({ title, count }) => title + count)).toEqual(['🌧2', '🌱2'])
  expect(locations.map(({ title, count }) => title + count)).toEqual(['Pier1', 'Lake1'])
  // `down` has the entries `a` and `b`, and they don't add to its parent `up`. That one keeps only
  // `a`, since `gone` is deleted and the link of `d` is marked as such.
  expect(tags.map(({ id, count }) => `${id}${count}`)).toEqual(['down2', 'up1'])
})

test.each([
  [9249, []],
  [30_000, ['0.8']],
  [100_000, ['2.7', '1.2']],
  [2_000_000, ['54.1', '24.1', '15.3', '9.1', '8.3', '4.3', '2.0', '1.2']],
])('compares %i words with books: %j', (words, expected) => {
  expect([...compareWithFamousBooks(words).matchAll(/^[\d.]+/gm)].map(String)).toEqual(expected)
})
