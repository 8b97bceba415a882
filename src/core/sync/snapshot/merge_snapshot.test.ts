import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import Database from 'better-sqlite3'
import { expect, test, vi } from 'vitest'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { rowOf, testDiary } from '#core/db/test_diary.ts'
import { AllowedPaths } from '#core/files/allowed_paths.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { SyncLog } from '#core/sync/log/sync_log.ts'
import { testDevice } from '#core/sync/test_device.ts'
import { DiarySyncLocalDataController } from '#core/sync/this_device_data.ts'
import { mergeSnapshot } from './merge_snapshot.ts'
import { packDatabase } from './pack_database.ts'

/** Creates a database with a damaged index: the index contains an entry that is missing in the table, and lacks another one. */
async function createDamagedDatabase(): Promise<string> {
  const path = join(await testFolder(), 'theirs.sqlite')
  await (await testDiary({ diaries: [rowOf.diary('a'), rowOf.diary('b')] })).backupTo(path)
  const file = new Database(path)
  const leaf = "SELECT pageno FROM dbstat WHERE name = 'sqlite_autoindex_vomo_diary_piece_1'"
  const start = (Number(file.prepare(leaf).pluck().get()) - 1) * 4096
  const before = await readFile(path)
  const copy = "CREATE TEMP TABLE c AS SELECT * FROM vomo_diary_piece WHERE id = 'b'; UPDATE c SET id = 'c'"
  file.exec(
    `${copy}; INSERT INTO vomo_diary_piece SELECT * FROM c; DELETE FROM vomo_diary_piece WHERE id = 'b'`,
  )
  file.close()
  const after = await readFile(path)
  before.copy(after, start, start, start + 4096)
  await writeFile(path, after)
  return path
}

test('merges a snapshot with a damaged index without reporting damage here', async () => {
  const phone = await testDiary({ diaries: [rowOf.diary('a'), rowOf.diary('b')] })
  let damages = 0
  phone.onDamage = () => damages++
  const path = await createDamagedDatabase()
  await mergeSnapshot(path, { password: '', log: () => {} }, (other) => phone.merge(other))
  expect(phone.rows(diaryPiece, 'ORDER BY id').map(({ id }) => id)).toEqual(['a', 'b', 'c'])
  expect(damages).toBe(0)
})

test('runs no CHECK constraint of a snapshot, because it could take for ever', async () => {
  const path = join(await testFolder(), 'theirs.sqlite')
  await (await testDiary()).backupTo(path)
  const file = new Database(path)
  file.pragma('ignore_check_constraints = ON')
  file.exec('CREATE TABLE t (a CHECK (a = 0)); INSERT INTO t VALUES (1)')
  file.close()
  const merge = vi.fn()
  await mergeSnapshot(path, { password: '', log: () => {} }, merge)
  expect(merge).toHaveBeenCalled()
})

test('rejects an unencrypted snapshot where a paired device would send an encrypted one', async () => {
  const [phone, stranger] = [await testDevice('Phone', {}), await testDevice('Stranger', {})]
  await stranger.write('forged', 'rain')
  const folder = await testFolder()
  const path = join(folder, 'database.zip')
  const allowed = new AllowedPaths([folder], stranger.db.path)
  await packDatabase(stranger.db, path, { allowed, password: undefined })
  const { locator, moods } = phone
  const merge = (ownPassword?: string) =>
    locator
      .get(DiarySyncLocalDataController)
      .processDatabaseFile(path, 'database.zip', locator.get(SyncLog), ownPassword)
  await expect(merge('known to the paired devices')).rejects.toThrow('damaged')
  expect(moods()).toEqual([])
  await merge()
  expect(moods()).toEqual(['forged rain'])
})
