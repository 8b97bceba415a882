/*
 * Checks what becomes of a log that a killed diary leaves beside its database. One test copies a
 * database with its log, hurts the copy in one of four ways and opens it through the locator, to
 * see which entries are left and whether damage is told. The other gives `isLogDamaged` logs too
 * short to hold a page.
 */
import { copyFile, mkdir, open, truncate, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { damagedFile } from '#common/settings/damaged_file.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { AppDb } from '#core/db/app_db.ts'
import { bodyOf, rowOf, testDiary } from '#core/db/test_diary.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { isLogDamaged } from './take_over_log.ts'

/** Each page of the log stands behind a note of 24 bytes, and all of them behind 32. */
const placeOf = (page: number) => 32 + page * (24 + 4096)

// Page 40 is overwritten from byte 32 + 40 * 4120 + 24 = 164856, just behind its note, which then
// no longer matches it. A text of 3500 characters fills most of a page, so one entry at most may
// be missing.
test.each([
  ['that is sound', async () => {}, 100, false],
  ['with a bad page', (log: string) => damage(log, placeOf(40) + 24, 4096), 99, true],
  ['that has lost its beginning', (log: string) => damage(log, 0, 32), 100, true],
  ['whose file is empty', (log: string) => truncate(log.replace('-wal', '')), 100, true],
])('a killed diary takes over a log %s, with all that was saved later', async (_, hurt, least, isTold) => {
  const db = await testDiary()
  db.run('PRAGMA wal_checkpoint(TRUNCATE)')
  // A killed core leaves the files as they are.
  for (let id = 0; id < 100; id++)
    db.add({ diaries: [rowOf.diary(`${id}`, { event: bodyOf('long '.repeat(700)) })] })
  const home = await testFolder()
  const path = join(home, 'documents/db.sqlite')
  await mkdir(dirname(path))
  // Copied while the database is still open, because closing it would write the log back and
  // delete it.
  for (const ending of ['', '-wal']) await copyFile(db.path + ending, path + ending)
  await hurt(`${path}-wal`)

  const locator = await setupLocator({ home, album: join(home, 'album') })
  onTestFinished(() => locator.get(AppDb).close())
  const left = locator
    .get(AppDb)
    .rows(diaryPiece)
    .map(({ id }) => id)
  // It was saved last, so it would be missing if the log were read only up to the bad page.
  expect(left).toContain('99')
  expect(left.length).toBeGreaterThanOrEqual(least)
  expect(locator.get(KeyValueStore).get(damagedFile) !== null).toBe(isTold)
})

test('a diary that was killed before it had anything to log opens', async () => {
  const { path } = await testDiary()
  const home = await testFolder()
  await mkdir(join(home, 'documents'))
  await copyFile(path, join(home, 'documents/db.sqlite'))
  // Nothing, part of a head, and a head with no page behind it.
  for (const length of [0, 20, 32]) {
    await writeFile(join(home, 'documents/db.sqlite-wal'), Buffer.alloc(length))
    expect(isLogDamaged(join(home, 'documents/db.sqlite'))).toBe(false)
  }
})

async function damage(path: string, place: number, length: number): Promise<void> {
  const file = await open(path, 'r+')
  await file.write(Buffer.alloc(length, 7), 0, length, place)
  await file.close()
}
