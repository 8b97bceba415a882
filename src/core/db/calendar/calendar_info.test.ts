/*
 * Fills small diaries and checks what the calendar shows for each day, and the totals for the
 * whole diary. Entries share one day unless a test gives another date, so their `time` decides
 * which of them supplies the day's mood and, if no cover was chosen, its picture. One test moves
 * the clock, which is shared state, and resets it at the end.
 */
import { expect, onTestFinished, test } from 'vitest'
import type { DiaryCount } from '#common/records/entries/day_summary.ts'
import type { DiaryMediaTableCompanion } from '#common/tables/media_table.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { setClockOffset, startClockAt } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { rowOf, testDiary } from '#core/db/test_diary.ts'

const { diary, media } = rowOf
const day = CalendarDay.of(2024, 3, 5)
const video = (thumbnailPath: string | null) => ({ mediaType: 1, thumbnailPath })

// A case has a label, the expected picture, and then one array of media for each entry. Paths
// combine the entry's letter with the index in its array, so `b0` is the first item of the second
// entry.
test.each<[string, image: string, ...medias: DiaryMediaTableCompanion[][]]>([
  ['no picture', '', []],
  ['the photo of the first entry with one', 'b0', [], [{}, {}], [{}]],
  ['the first photo by position', 'a1', [{ position: 2 }, { position: 1 }]],
  ['the thumbnail of a video that comes first', 'still', [video('still')], [{}]],
  [
    'no video without a thumbnail, and no audio',
    'a3',
    [video(null), video(''), { mediaType: 2 }, { mediaType: 4 }],
  ],
  ['the chosen photo', 'b1', [{}], [{}, { calendarDate: day }]],
  ['no photo that was chosen for another day', 'a0', [{}], [{ calendarDate: CalendarDay.addDays(day, 1) }]],
  ['no deleted photo, even if it was chosen', 'a1', [{ calendarDate: day, deleted: true }, {}]],
])('shows on a calendar day: %s', async (_, image, ...entries) => {
  const letters = ['a', 'b', 'c']
  // `values` is spread last so that a case can override the position: with positions 2 and 1, `a1`
  // comes before `a0`, although its index is higher.
  const db = await testDiary({
    diaries: entries.map((_, index) => diary(`${letters[index]}`, { time: index as Instant })),
    medias: entries.flatMap((medias, index) =>
      medias.map((values, position) =>
        media(`${letters[index]}${position}`, { diary: letters[index], position, ...values }),
      ),
    ),
  })
  expect(db.diaryPieceDao.getCalendarInfo()).toMatchObject([{ date: day, count: entries.length, image }])
})

test('hides photo and mood of a sealed time capsule until its day', async () => {
  startClockAt('2024-03-04T12:00:00')
  onTestFinished(() => setClockOffset(0))
  const db = await testDiary({
    diaries: [diary('a', { isCapsule: true, mood: '🌱' })],
    medias: [media('photo', { diary: 'a' })],
  })
  const shown = () => db.diaryPieceDao.getCalendarInfo()
  expect(shown()).toMatchObject([{ date: day, count: 1, image: '', emoji: '' }])
  // One minute into the entry's own day, its date is no longer later than today, so the same
  // stored row is shown in full.
  startClockAt('2024-03-05T00:01:00')
  expect(shown()).toMatchObject([{ date: day, count: 1, image: 'photo', emoji: '🌱' }])
})

test('sums up the entries of each day and of the diary, without deleted ones', async () => {
  // `d` has the earliest time of its day, so its mood would win over that of `b` if deleted
  // entries were read.
  const db = await testDiary({
    diaries: [
      diary('a', { wordCount: 3, imageCount: 2, thoughtCount: 1, star: 0.5, time: 1 as Instant }),
      diary('b', { wordCount: 4, mood: '🌱', location: 'here', time: 2 as Instant }),
      diary('c', { mood: '🌧', date: CalendarDay.of(2024, 3, 6) }),
      diary('d', { wordCount: 99, mood: '🙂', deleted: true, time: 0 as Instant }),
    ],
    comments: [rowOf.comment('1', 'a', { comment: 'ok😀' }), rowOf.comment('2', 'a', { deleted: true })],
    tags: [rowOf.tag('t'), rowOf.tag('u', { deleted: true })],
  })
  expect(db.diaryPieceDao.getCalendarInfo()).toEqual([
    { date: day, count: 2, image: '', emoji: '🌱', wordCount: 7 },
    { date: CalendarDay.of(2024, 3, 6), count: 1, image: '', emoji: '🌧', wordCount: 0 },
  ])
  expect(db.diaryPieceDao.queryStatisticalBasic()).toEqual({
    dayCount: 2,
    diaryCount: 3,
    wordCount: 11,
    tagCount: 1,
    imageCount: 2,
    moodCount: 2,
    locationCount: 1,
    commentCount: 1,
    starredCount: 1,
  })
})

test('returns the same calendar in parts as at once', async () => {
  const days = [1, 2, 2, 5, 9, 9, 9, 30].map((date) => CalendarDay.of(2024, 3, date))
  const db = await testDiary({
    diaries: days.map((date, index) => diary(`${index}`, { date })),
    tags: [rowOf.tag('t')],
    rels: [0, 3, 4].map((index) => rowOf.rel(`${index}#t`)),
  })
  for (const tagId of ['', 't']) {
    const found = []
    // `null` asks for the newest part, and `undefined`, which an empty part gives, ends the loop.
    // Without the tag, the two newest entries are on days 30 and 9, so the first part returns both
    // days, with all three entries of day 9. The next part returns days 2 and 5, and the one after
    // it day 1.
    for (let before: CalendarDay | null | undefined = null; before !== undefined; ) {
      const part: DiaryCount[] = db.diaryPieceDao.getCalendarInfo({ tagId, last: { before, atLeast: 2 } })
      found.unshift(...part)
      before = part[0]?.date
    }
    expect(found).toEqual(db.diaryPieceDao.getCalendarInfo({ tagId }))
  }
})
