/*
 * Packs real test databases with `packDatabase` and checks which content reaches the archive and
 * when packing is refused. One test saves an entry again with a sentence removed, unpacks the
 * archive and searches the raw file. The other damages a database on disk before opening it and
 * expects an error.
 */
import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import Database from 'better-sqlite3'
import { expect, onTestFinished, test, vi } from 'vitest'
import type { Diary } from '#common/records/entries/diary.ts'
import { AppDb } from '#core/db/app_db.ts'
import { backUpBeforeWalRecovery } from '#core/db/rescue/wal_recovery_backup.ts'
import { bodyOf, rowOf, testDiary } from '#core/db/test_diary.ts'
import { AllowedPaths } from '#core/files/allowed_paths.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { unarchive } from '#core/files/unarchive.ts'
import { packDatabase } from './pack_database.ts'

test('leaves deleted sentences out of the snapshot', async () => {
  const secret = 'Nobody shall read this'
  const diaries = [rowOf.diary('a', { event: bodyOf(`Lake. ${secret}`) })]
  const db = await testDiary({ diaries })
  const opened = db.diaryPieceDao.queryDiaryById('a') as Diary
  db.diaryPieceDao.saveDiary({ ...opened, event: bodyOf('Lake.') }, opened)
  const folder = await testFolder()
  const path = join(folder, 'snapshot.zip')
  await packDatabase(db, path, { allowed: new AllowedPaths([folder], db.path), password: undefined })
  await unarchive(path, folder)
  // Searching the raw file instead of querying tables also finds text left in other tables or in
  // freed pages.
  const snapshot = await readFile(join(folder, 'db.sqlite'), 'utf8')
  expect(snapshot).toContain('Lake.')
  expect(snapshot).not.toContain(secret)
})

test('refuses to create a snapshot of a damaged database', async () => {
  const folder = await testFolder()
  const path = join(folder, 'db.sqlite')
  AppDb.open(path).close()
  const file = new Database(path)
  // Without unsafe mode, better-sqlite3 keeps SQLite from editing `sqlite_schema`, and the file
  // would stay intact.
  file.unsafeMode()
  file.exec(`PRAGMA writable_schema = ON;
    UPDATE sqlite_schema SET sql = replace(sql, '(date)', '(time)') WHERE name = 'date_of_piece'`)
  file.close()
  // `packDatabase` checks integrity only if a backup from before a WAL recovery exists, so the
  // test must create one first.
  await writeFile(`${path}-wal`, 'A killed diary has left it')
  backUpBeforeWalRecovery(path)
  const db = AppDb.open(path)
  onTestFinished(() => db.close())
  db.onDamage = vi.fn()
  const options = { allowed: new AllowedPaths([folder], path), password: undefined }
  await expect(packDatabase(db, join(folder, 'snapshot.zip'), options)).rejects.toThrow('damaged')
  expect(db.onDamage).toHaveBeenCalled()
})
