import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import Database from 'better-sqlite3'
import { expect, test } from 'vitest'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { rowOf, testDiary } from '#core/db/test_diary.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { mergeSnapshot } from './merge_snapshot.ts'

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
