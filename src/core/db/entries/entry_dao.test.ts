/*
 * Checks the entry DAO against a database that `testDiary` fills with the given rows: memories of
 * past years, the choice for the home screen, changes to several entries, the recycle bin, the
 * deletion of files and the repair of counts. Tests that depend on today set the shared clock
 * first, and some move it on between two calls to see the answer change. Results are read back
 * through the DAO, from the raw rows or from the image folder.
 */
import { existsSync, mkdirSync, readdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { afterEach, expect, test } from 'vitest'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { setClockOffset, startClockAt } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { bodyOf, rowOf, testDiary } from '#core/db/test_diary.ts'

const { diary, media, tag, rel } = rowOf

// The clock is shared by the tests of this file, so a time set in one would otherwise carry over
// into the next.
afterEach(() => setClockOffset(0))

/**
 * Sorted, because `toEqual` compares the order too, and several of these queries promise none or
 * draw by chance.
 */
const idsOf = (diaries: readonly { id: string }[]) => diaries.map(({ id }) => id).toSorted()

/** Creates one entry for each of the given days. The entry's id is its day. */
const createEntriesOn = (...days: string[]) =>
  days.map((day) =>
    diary(day, { date: Date.parse(day) as CalendarDay, time: new Date(`${day}T09:30`).getTime() as Instant }),
  )

test('finds entries of the same day in other years, for 29 February only in leap years', async () => {
  const days = [
    '2020-02-29',
    '2021-03-01',
    '2023-03-01',
    '2024-02-29',
    '2024-03-01',
    '2028-02-29',
    '2033-03-01',
  ]
  const db = await testDiary({ diaries: createEntriesOn(...days) })
  const { getThisDayThatYear, getOutlines } = db.diaryPieceDao
  // A function, so that the same query can run again after the clock has moved.
  const ofLeapDay = () => idsOf(getOutlines({ of: 'month and day', day: CalendarDay.of(2024, 2, 29) }))

  // The year of the given date is left out: the entry of 2028-02-29 exists but isn't returned.
  expect(idsOf(getThisDayThatYear(CalendarDay.of(2028, 2, 29)))).toEqual(['2020-02-29', '2024-02-29'])
  expect(idsOf(getThisDayThatYear(CalendarDay.of(2023, 3, 1)))).toEqual(['2021-03-01'])

  // In UTC this is still 16:30 on 29 February. The entries of 1 March are expected, so today has
  // to be the local day.
  startClockAt('2024-03-01T00:30:00+08:00')
  expect(idsOf(getOutlines({ of: 'this day', withThisYear: false }))).toEqual(['2021-03-01', '2023-03-01'])
  expect(idsOf(getOutlines({ of: 'this day', withThisYear: true }))).toEqual([
    '2021-03-01',
    '2023-03-01',
    '2024-03-01',
  ])
  // This list has no limit by year: 2028 is included although the clock stands in 2024.
  expect(ofLeapDay()).toEqual(['2020-02-29', '2024-02-29', '2028-02-29'])
  // For 29 February, only entries of a 29 February match, even if the current year has no such day.
  startClockAt('2023-06-01T12:00:00+08:00')
  expect(ofLeapDay()).toEqual(['2020-02-29', '2024-02-29', '2028-02-29'])
})

// The only entry is of today. Even with `withThisYear` it isn't returned, since this year's entry
// is shown only beside one from an earlier year.
test('returns no memories in the first year, and the default first day for an empty diary', async () => {
  startClockAt('2024-03-05T12:00:00+08:00')
  const db = await testDiary({ diaries: createEntriesOn('2024-03-05') })
  expect(db.diaryPieceDao.getOutlines({ of: 'this day', withThisYear: true })).toEqual([])
  expect(db.diaryPieceDao.getFirstDiaryDay()).toBe(CalendarDay.of(2024, 3, 5))
  db.diaryPieceDao.markDiariesDeleted(['2024-03-05'], true, 9 as Instant)
  expect(db.diaryPieceDao.getFirstDiaryDay()).toBe(TimeHelper.defaultMinDate)
})

test('selects entries for the home screen by tag, without sealed capsules', async () => {
  startClockAt('2024-03-05T09:00:00+08:00')
  const many = Array.from({ length: 20 }, (_, index) => diary(`many ${index}`))
  const db = await testDiary({
    diaries: [...many, diary('sealed', { isCapsule: true }), diary('tagged')],
    tags: [tag('up'), tag('down', { parentTagId: 'up' }), tag('unused')],
    rels: [rel('tagged#down'), rel('sealed#down')],
  })
  // The draw is random, so the checks below compare exact ids only where few entries qualify, and
  // otherwise the number or an absence.
  const pick = (tags: string[], wanted: boolean) => idsOf(db.diaryPieceDao.queryWidgetDiary(tags, wanted))

  // The entry is linked to `down`, a child of `up`, so asking for the parent must find it. The
  // capsule has the same tag but is still sealed at 09:00.
  expect(pick(['up'], true)).toEqual(['tagged'])
  // 21 entries qualify, the 20 plain ones and `tagged`, and seven is the most that one call
  // returns.
  expect(pick([], true)).toHaveLength(7)
  // No entry has this tag. The choice then falls back to all entries instead of staying empty.
  expect(pick(['unused'], true)).toHaveLength(7)
  // One draw of 7 out of 21 would miss `tagged` in two of three cases even if the tag were
  // ignored. Twenty draws would all miss it only about once in 3,000 runs.
  for (let time = 0; time < 20; time++) expect(pick(['up'], false)).not.toContain('tagged')
  // By 10:00 the capsule has opened, so it now counts like any other entry.
  startClockAt('2024-03-05T10:00:00+08:00')
  expect(pick(['up'], true)).toEqual(['sealed', 'tagged'])
})

test('selects the first photo of an entry for the home screen, never one of a future day', async () => {
  startClockAt('2024-03-05T07:00:00+08:00')
  const imageCount = 1
  // Only `today` can be drawn, which makes the random choice predictable. Its sound comes first by
  // position but is no photo, and `second` is listed before `first`, so the order must come from
  // `position`.
  const db = await testDiary({
    diaries: [
      diary('today', { imageCount }),
      diary('later', { imageCount, date: CalendarDay.of(2024, 3, 6) }),
      diary('none'),
    ],
    medias: [
      media('sound', { diary: 'today', mediaType: 2, position: 0 }),
      media('second', { diary: 'today', position: 2 }),
      media('first', { diary: 'today', position: 1 }),
      media('of later', { diary: 'later' }),
    ],
  })
  const shown = { id: 'today', datetime: CalendarDay.of(2024, 3, 5), image: 'first' }
  expect(db.diaryPieceDao.queryWidgetImage()).toEqual([shown])
  db.diaryPieceDao.markDiariesDeleted(['today'], true, 9 as Instant)
  expect(db.diaryPieceDao.queryWidgetImage()).toEqual([])
})

test('replaces the location of several entries, and keeps their unknown values', async () => {
  // 1e400 is too large for a JavaScript number: parsing and writing it again would turn it into
  // null. It survives only if the text of unknown values is kept as it stands.
  const extra = '{"later":1e400,"location":{"name":"Paris","latitude":48.85}}'
  const db = await testDiary({ diaries: [diary('a', { extra }), diary('b'), diary('c', { deleted: true })] })
  const place = { location: 'Home', extra: DiaryLocationExtra.typed('Home', 7 as Instant) }
  // `c` lies in the recycle bin, so it is neither counted nor changed.
  expect(db.diaryPieceDao.updateDiaryPieceLocation(['a', 'b', 'c'], place, 8 as Instant)).toBe(2)
  expect(db.rows(diaryPiece).map(({ location }) => location)).toEqual(['Home', 'Home', ''])
  const [first] = db.rows(diaryPiece)
  expect(first?.extra).toMatch(/^\{"later":1e400,"location":\{"source":"manual"/)
  // The old coordinates must go with the old name, or the entry would point to Paris while it says
  // Home.
  expect(first?.extra).not.toContain('48.85')
})

test('removes an entry from the recycle bin when it is restored or deleted for good', async () => {
  const db = await testDiary({ diaries: [diary('a'), diary('b'), diary('c')] })
  const { markDiariesDeleted, deleteDiariesForGood, queryAllDeletedDiary, getDiaries } = db.diaryPieceDao
  markDiariesDeleted(['a'], true, 1e13 as Instant)
  markDiariesDeleted(['b'], true, 2e13 as Instant)
  expect(queryAllDeletedDiary().map(({ id }) => id)).toEqual(['b', 'a'])

  // `c` isn't in the recycle bin, so it is skipped and only `a` counts.
  expect(deleteDiariesForGood(['a', 'c'], 1 as Instant)).toBe(1)
  markDiariesDeleted(['b'], false, 3e13 as Instant)
  expect(queryAllDeletedDiary()).toEqual([])
  expect(idsOf(getDiaries())).toEqual(['b', 'c'])
  // The row stays in the table. `deletedTime` takes the given time, 1, but `updateTime` doesn't go
  // back to it: it moves one step past the 1e13 of the first deletion.
  expect(db.row(diaryPiece, "WHERE id = 'a'")).toMatchObject({
    deletedTime: 1,
    updateTime: 1e13 + db.timeStep,
  })
})

// Each media stands for one case: used by this entry alone, cut out, in a comment, named by a
// template, shared under another path, outside the image folder, or in an entry that isn't
// deleted.
test('deletes a file only with the last entry that uses it, including the recycle bin', async () => {
  const db = await testDiary({
    diaries: ['gone', 'bin', 'home'].map((id) => diary(id)),
    comments: [rowOf.comment('c', 'gone')],
    medias: [
      media('own.jpg', { diary: 'gone', thumbnailPath: 'own_still.jpg' }),
      media('cut.jpg', { diary: 'gone', extra: '{"name":"IMG_1.jpg"}', deleted: true }),
      media('said.jpg', { comment: 'c' }),
      media('of template.jpg', { diary: 'gone' }),
      media('image/shared.jpg', { diary: 'gone' }),
      media('shared.jpg', { diary: 'bin' }),
      media('../db.sqlite', { diary: 'gone' }),
      media('home.jpg', { diary: 'home' }),
    ],
    templates: [
      {
        ...{ id: 'trip', title: 'Trip', position: 0, createTime: 1 as Instant, updateTime: 1 as Instant },
        template: JSON.stringify([{ insert: { card: JSON.stringify({ mediaKeys: ['of template.jpg'] }) } }]),
      },
    ],
  })
  // In alphabetical order, since the lists below are compared with sorted file names.
  const keptNames = ['home.jpg', 'of template.jpg']
  const names = ['cut.jpg', 'own.jpg', 'own_still.jpg', 'said.jpg', 'shared.jpg', ...keptNames]
  mkdirSync(db.imageFolder)
  for (const name of names) writeFileSync(join(db.imageFolder, name), '')
  const { markDiariesDeleted, deleteDiariesForGood } = db.diaryPieceDao
  markDiariesDeleted(['gone', 'bin'], true, 1e13 as Instant)
  // Moving entries to the recycle bin deletes no file, as they may be restored.
  expect(readdirSync(db.imageFolder)).toHaveLength(names.length)
  // The photo with the key IMG_1.jpg was cut out of an entry, and the user may still paste it into another one.
  const copied = JSON.stringify([{ insert: { card: JSON.stringify({ mediaKeys: ['IMG_1.jpg'] }) } }])
  deleteDiariesForGood(['gone', 'home'], 2e13 as Instant, [copied, ''])
  // `shared.jpg` stays because the entry `bin` still uses it, and `home.jpg` because `home` was
  // never in the recycle bin.
  expect(readdirSync(db.imageFolder).toSorted()).toEqual(['cut.jpg', ...keptNames, 'shared.jpg'])
  deleteDiariesForGood(['bin'], 3e13 as Instant)
  expect(readdirSync(db.imageFolder).toSorted()).toEqual(['cut.jpg', ...keptNames])
  expect(existsSync(join(db.imageFolder, '../db.sqlite'))).toBe(true)
})

test('repairs wrong counts, and writes no other entry', async () => {
  const db = await testDiary({
    diaries: [
      diary('right', { event: bodyOf('abc'), wordCount: 3 }),
      diary('wrong', { event: bodyOf('abc'), imageCount: 5 }),
    ],
    medias: [
      media('m', { diary: 'wrong' }),
      media('n', { comment: 'c' }),
      media('o', { comment: 'c', deleted: true }),
    ],
    comments: [rowOf.comment('c', 'wrong')],
  })
  // The whole row is compared, so a write that changed nothing but `updateTime` would fail the
  // test too.
  const before = db.row(diaryPiece, "WHERE id = 'right'")
  db.diaryPieceDao.fixWordCountAndImageCount()
  expect(db.row(diaryPiece, "WHERE id = 'right'")).toEqual(before)
  // `m` is the entry's only media of its own: `n` belongs to the comment and counts there.
  expect(db.row(diaryPiece, "WHERE id = 'wrong'")).toMatchObject({
    wordCount: 3,
    imageCount: 1,
    thoughtCount: 1,
  })
  // `o` is deleted, which leaves `n`.
  expect(db.row(diaryComment, "WHERE id = 'c'")?.mediaCount).toBe(1)
})
