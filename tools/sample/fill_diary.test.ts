/*
 * Fills a new database in a test folder at a fixed time and checks the entries that come back.
 * Both tests go through `sample`, which sets the clock before the diary is made, because the dates
 * of all entries are counted from today.
 */
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { afterEach, expect, test } from 'vitest'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { setClockOffset, startClockAt } from '#common/time/clock.ts'
import { AppDb } from '#core/db/app_db.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { fillDiary } from './fill_diary.ts'

// The clock is shared by the module, so a shifted one would leak into the next test.
afterEach(() => setClockOffset(0))

async function sample(count: number) {
  startClockAt('2027-05-08T09:00:00+08:00')
  const folder = await testFolder()
  const db = AppDb.open(join(folder, 'db.sqlite'))
  const pinned = fillDiary(db, folder, count)
  const entries = db.diaryPieceDao.getDiaries()
  const bin = db.diaryPieceDao.queryAllDeletedDiary()
  db.close()
  return { folder, pinned, entries, bin }
}

test('a sample diary ends today, and has the same entries each time', async () => {
  const { folder, pinned, entries, bin } = await sample(90)
  expect((await sample(90)).entries).toEqual(entries)

  // Entries in the bin count too, and the welcome entries must not. Of the rest, only the capsule
  // may lie ahead of the clock.
  expect(entries.length + bin.length).toBe(90)
  expect(entries.filter(({ id }) => pinned.includes(id))).toHaveLength(pinned.length)
  const now = Date.parse('2027-05-08T09:00:00+08:00')
  const ahead = entries.filter(({ time }) => time > now)
  expect(ahead.map(({ isCapsule }) => isCapsule)).toEqual([true])
  expect(entries.filter(({ date }) => date === CalendarDay.of(2027, 5, 8))).toHaveLength(4)
  const paths = entries.flatMap(({ medias }) => medias.map(({ path }) => path))
  expect(paths.filter((path) => !existsSync(join(folder, path)))).toEqual([])
})

// More than two different years means that the selection reaches back beyond last year.
test('a small sample diary contains the last days and some entries of earlier years', async () => {
  const { entries, bin } = await sample(20)
  expect(entries.length + bin.length).toBe(20)
  expect(new Set(entries.map(({ date }) => new Date(date).getUTCFullYear())).size).toBeGreaterThan(2)
})
