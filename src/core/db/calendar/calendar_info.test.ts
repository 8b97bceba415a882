import { expect, onTestFinished, test } from 'vitest'
import type { DiaryCount } from '#common/records/entries/diary_count.ts'
import type { DiaryMediaTableCompanion } from '#common/tables/diary_media_table.ts'
import { setClockOffset, startClockAt } from '#common/time/clock.ts'
import { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import { rowOf, testDiary } from '#core/db/test_diary.ts'

const { diary, media } = rowOf
const day = DayMs.of(2024, 3, 5)
const video = (thumbnailPath: string | null) => ({ mediaType: 1, thumbnailPath })

test.each<[string, image: string, ...medias: DiaryMediaTableCompanion[][]]>([
  ['no picture', '', []],
  ['the first entry that has one', 'b0', [], [{}, {}], [{}]],
  ['the first by position', 'a1', [{ position: 2 }, { position: 1 }]],
  ['the still of a video that comes first', 'still', [video('still')], [{}]],
  ['no video without a still, no sound', 'a3', [video(null), video(''), { mediaType: 2 }, { mediaType: 4 }]],
  ['the chosen one', 'b1', [{}], [{}, { calendarDate: day }]],
  ['not one that was chosen for another day', 'a0', [{}], [{ calendarDate: DayMs.addDays(day, 1) }]],
  ['no deleted one, though it was chosen', 'a1', [{ calendarDate: day, deleted: true }, {}]],
])('a day shows %s', async (_, image, ...entries) => {
  const letters = ['a', 'b', 'c']
  const db = await testDiary({
    diaries: entries.map((_, index) => diary(`${letters[index]}`, { time: index as Millis })),
    medias: entries.flatMap((medias, index) =>
      medias.map((values, position) =>
        media(`${letters[index]}${position}`, { diary: letters[index], position, ...values }),
      ),
    ),
  })
  expect(db.diaryPieceDao.getCalendarInfo()).toMatchObject([{ date: day, count: entries.length, image }])
})

test('a sealed time capsule shows nothing of itself on its day, and everything when that has come', async () => {
  startClockAt('2024-03-04T12:00:00')
  onTestFinished(() => setClockOffset(0))
  const db = await testDiary({
    diaries: [diary('a', { isCapsule: true, mood: '🌱' })],
    medias: [media('photo', { diary: 'a' })],
  })
  const shown = () => db.diaryPieceDao.getCalendarInfo()
  expect(shown()).toMatchObject([{ date: day, count: 1, image: '', emoji: '' }])
  startClockAt('2024-03-05T00:01:00')
  expect(shown()).toMatchObject([{ date: day, count: 1, image: 'photo', emoji: '🌱' }])
})

test('a day adds up its entries and takes the first mood; the diary in numbers leaves out what is deleted', async () => {
  const db = await testDiary({
    diaries: [
      diary('a', { wordCount: 3, imageCount: 2, thoughtCount: 1, star: 0.5, time: 1 as Millis }),
      diary('b', { wordCount: 4, mood: '🌱', location: 'here', time: 2 as Millis }),
      diary('c', { mood: '🌧', date: DayMs.of(2024, 3, 6) }),
      diary('d', { wordCount: 99, mood: '🙂', deleted: true, time: 0 as Millis }),
    ],
    comments: [rowOf.comment('1', 'a', { comment: 'ok😀' }), rowOf.comment('2', 'a', { deleted: true })],
    tags: [rowOf.tag('t'), rowOf.tag('u', { deleted: true })],
  })
  expect(db.diaryPieceDao.getCalendarInfo()).toEqual([
    { date: day, count: 2, image: '', emoji: '🌱', wordCount: 7 },
    { date: DayMs.of(2024, 3, 6), count: 1, image: '', emoji: '🌧', wordCount: 0 },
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

test('asked for a few days at a time, from the last one back, the calendar leaves none out', async () => {
  const days = [1, 2, 2, 5, 9, 9, 9, 30].map((date) => DayMs.of(2024, 3, date))
  const db = await testDiary({
    diaries: days.map((date, index) => diary(`${index}`, { date })),
    tags: [rowOf.tag('t')],
    rels: [0, 3, 4].map((index) => rowOf.rel(`${index}#t`)),
  })
  for (const tagId of ['', 't']) {
    const found = []
    for (let before: DayMs | null | undefined = null; before !== undefined; ) {
      const part: DiaryCount[] = db.diaryPieceDao.getCalendarInfo({ tagId, last: { before, atLeast: 2 } })
      found.unshift(...part)
      before = part[0]?.date
    }
    expect(found).toEqual(db.diaryPieceDao.getCalendarInfo({ tagId }))
  }
})
