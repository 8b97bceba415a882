/*
 * Checks the albums and calendar covers through the DAO of a test diary, with a fixed clock where
 * the current day matters. Each test stores entries, comments and media rows that differ in just
 * the detail under test, and compares the complete result, so that extra rows fail as well as
 * missing ones. The last test also goes through deleting, restoring and saving entries, because
 * those steps rewrite the media rows that hold the chosen cover.
 */
import { afterEach, expect, test } from 'vitest'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { now, setClockOffset, startClockAt } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { bodyOf, rowOf, testDiary } from '#core/db/test_diary.ts'

const { diary, media, comment } = rowOf

// A clock set by one test would otherwise decide what is today for the tests after it.
afterEach(() => setClockOffset(0))

test('sorts the album by entries, the newest first, and never splits a day', async () => {
  startClockAt('2024-03-06T07:00:00+08:00')
  const at = (clock: string) => new Date(`2024-03-01T${clock}`).getTime() as Instant
  const today = CalendarDay.of(2024, 3, 6)
  const db = await testDiary({
    diaries: [
      diary('noon', { time: at('12:00') }),
      diary('twin', { time: at('12:00') }),
      diary('late', { time: at('21:00') }),
      diary('today', { date: today, time: at('01:00') }),
      diary('tomorrow', { date: CalendarDay.addDays(today, 1) }),
      diary('childhood', { date: CalendarDay.of(1958, 3, 6) }),
      diary('deleted', { deleted: true }),
    ],
    medias: [2, 1].flatMap((position) =>
      ['noon', 'late', 'twin', 'today', 'tomorrow', 'deleted', 'childhood'].map((id) =>
        media(`${id} ${position}`, { diary: id, position }),
      ),
    ),
  })
  const order = ['today', 'late', 'noon', 'twin', 'childhood']
  // Nine is more than the five entries that can be shown, so this reads the whole album in one
  // call.
  const all = db.diaryMediaDao.getDiaryMedias(null, 9)
  expect(all.map(({ diaryId }) => diaryId)).toEqual(order)
  expect(all.map(({ medias }) => medias.map(({ path }) => path))).toEqual(
    order.map((id) => [`${id} 1`, `${id} 2`]),
  )
  // Reading the album in parts returns the same entries as reading it at once, and never splits a day.
  const parts: string[][] = []
  // Each round asks for at least one entry before the last day received. The second round gets
  // three, because "late", "noon" and "twin" share a day. If that day were split, the next round
  // would skip its remaining entries, since it starts with the day before. An empty part ends the
  // loop.
  for (let before: CalendarDay | null = null; ; ) {
    const part = db.diaryMediaDao.getDiaryMedias(before, 1)
    parts.push(part.map(({ diaryId }) => diaryId))
    if (part.length === 0) break
    before = part.at(-1)?.day ?? null
  }
  expect(parts).toEqual([['today'], ['late', 'noon', 'twin'], ['childhood'], []])
})

test('shows photos with damaged sizes in the album, and the first words of their entry', async () => {
  const db = await testDiary({
    diaries: [diary('a', { event: bodyOf(`By the lake\nat  home ${'and on '.repeat(99)}`) })],
    medias: [
      media('whole', { diary: 'a', position: 1, extra: '{"width":40.5,"height":30}' }),
      media('torn', { diary: 'a', position: 2, extra: '{"width":' }),
      media('of a newer version', { diary: 'a', position: 3, mediaType: 77 }),
    ],
  })
  const [owner] = db.diaryMediaDao.getDiaryMedias(null, 1)
  // The line break and the double space must each become one space. The opening words up to "and
  // on " take 27 characters, so the limit of 160 leaves 133 for the rest, which lies within the
  // range of 100 to 150.
  expect(owner?.words).toMatch(/^By the lake at home and on .{100,150}$/)
  // Damaged JSON in `extra` gives width 0 but keeps the photo, whereas the unknown media type 77
  // drops the whole media.
  expect(owner?.medias.map(({ path, width }) => [path, width])).toEqual([
    ['whole', 40.5],
    ['torn', 0],
  ])
})

test('shows photos of comments, the newest first, but none of deleted comments or entries', async () => {
  const db = await testDiary({
    diaries: [diary('a'), diary('deleted', { deleted: true })],
    comments: [
      comment('old', 'a', { createTime: 1 as Instant }),
      comment('new', 'a', { createTime: Date.parse('2024-03-15T07:30+08:00') as Instant }),
      comment('deleted', 'a', { deleted: true }),
      comment('changed later', 'deleted'),
    ],
    medias: ['old', 'new', 'deleted', 'changed later'].map((id) => media(id, { comment: id })),
  })
  const shown = db.diaryMediaDao.getCommentMedias()
  // 07:30 at +08:00 on 15 March is 23:30 UTC on 14 March, and comments are grouped by the UTC day.
  // The comment "changed later" isn't deleted itself, but its entry is.
  expect(shown.map(({ words, diaryId, day }) => [words, diaryId, day])).toEqual([
    ['new', 'a', CalendarDay.of(2024, 3, 14)],
    ['old', 'a', CalendarDay.of(1970, 1, 1)],
  ])
})

test('offers photos as calendar covers, but no videos and none of future days', async () => {
  // In UTC it is still 23 October at this moment. Covers of the 24th are expected all the same, so
  // today has to be the local day.
  startClockAt('2026-10-24T00:30:00+08:00')
  const day = (number: number) => CalendarDay.of(2026, 10, number)
  const at = (hour: number) => Date.UTC(2026, 9, 1, hour) as Instant
  const db = await testDiary({
    diaries: [
      diary('noon', { date: day(24), time: at(4) }),
      diary('evening', { date: day(24), time: at(12) }),
      diary('first', { date: day(1) }),
      diary('tomorrow', { date: day(25) }),
      diary('last month', { date: CalendarDay.addDays(day(1), -1) }),
    ],
    medias: [
      media('second', { diary: 'noon', position: 2 }),
      media('first', { diary: 'noon', position: 1, mediaType: 4, calendarDate: day(24) }),
      media('film', { diary: 'noon', position: 3, mediaType: 1 }),
      ...['evening', 'first', 'tomorrow', 'last month'].map((id) => media(`of ${id}`, { diary: id })),
    ],
  })
  // Any day of the month will do as argument, since the query works out the first and last day
  // itself.
  const days = db.diaryMediaDao.getCoversOfMonth(day(24))
  expect(
    days.map((of) => [of.day, ...of.covers.map(({ path, isChosen }) => path + (isChosen ? '!' : ''))]),
  ).toEqual([
    [day(24), 'of evening', 'first!', 'second'],
    [day(1), 'of first'],
  ])
})

test('keeps the last chosen cover when entries are deleted, restored and saved', async () => {
  startClockAt('2026-10-24T12:00:00+08:00')
  const date = CalendarDay.of(2026, 10, 24)
  const db = await testDiary({
    diaries: [diary('a', { date }), diary('b', { date })],
    medias: ['a', 'b'].map((id) => media(`of ${id}`, { diary: id })),
  })
  const { queryDiariesByIds, saveDiary, markDiariesDeleted } = db.diaryPieceDao
  const { setCover, getCoversOfMonth } = db.diaryMediaDao
  setCover('of a', date)
  markDiariesDeleted(['a'], true, now())
  // This copy of entry "b" is read before its photo becomes the cover, and is saved only after
  // that.
  const [opened] = queryDiariesByIds(['b'])
  setCover('of b', date)
  markDiariesDeleted(['a'], false, now())
  // The editor was opened before the photo became a calendar cover, so its copy of the photo isn't marked as one.
  if (opened) saveDiary({ ...opened, medias: opened.medias.map((own) => ({ ...own, name: 'Pier' })) }, opened)
  // Collecting the chosen photos of the whole month also reveals a second one: restoring "a" must
  // not bring its earlier choice back, and saving the old copy of "b" must not clear the new one.
  const chosen = getCoversOfMonth(date).flatMap(({ covers }) => covers.filter(({ isChosen }) => isChosen))
  expect(chosen.map(({ path }) => path)).toEqual(['of b'])
})
