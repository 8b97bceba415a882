/*
 * Damages single pages of a closed diary and checks that it comes back by itself with nearly all
 * its rows. The test fills a diary, overwrites three leaves of a table or index, and reads until
 * SQLite reports the damage. A turn later it reads again through a new `AppDb`, and looks at the
 * damaged file that was kept.
 */
import { open } from 'node:fs/promises'
import { join } from 'node:path'
import { setImmediate as nextTurn } from 'node:timers/promises'
import Database from 'better-sqlite3'
import { expect, onTestFinished, test } from 'vitest'
import { damagedFile } from '#common/settings/damaged_file.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { KVHelper } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { AppDb } from './app_db.ts'
import { bodyOf, rowOf } from './test_diary.ts'

/** Writes rubbish over the first, the middle and the last leaf of the table or index of that name. */
async function damage(path: string, name: string): Promise<void> {
  const db = new Database(path)
  const leaves = db
    .prepare("SELECT pageno FROM dbstat WHERE name = ? AND pagetype = 'leaf' ORDER BY path")
    .pluck()
  const pages = leaves.all(name) as number[]
  const size = db.pragma('page_size', { simple: true }) as number
  db.close()
  const file = await open(path, 'r+')
  // Of 7 leaves these are the ones at 0, 3 and 6. SQLite counts pages from 1, so page 3 begins at
  // 2 * size.
  for (const page of [0, pages.length >> 1, -1].map((index) => pages.at(index) ?? 0)) {
    await file.write(Buffer.alloc(size, 7), 0, size, (page - 1) * size)
  }
  await file.close()
}

test.each([
  ['the entries', 'vomo_diary_piece', 2950],
  ['the index of their keys', 'sqlite_autoindex_vomo_diary_piece_1', 3003],
])('bad spots in %s cost nothing else', async (_, place, expected) => {
  const home = await testFolder()
  const locator = await setupLocator({ home, album: join(home, 'album') })
  // Asked for anew each time, since the `AppDb` changes during the test.
  const db = () => locator.get(AppDb)
  onTestFinished(() => db().close())
  const event = bodyOf('long '.repeat(50))
  const ids = Array.from({ length: 3000 }, (_, index) => `${index}`)
  const diaries = ids.map((id) => rowOf.diary(id, { event }))
  db().add({ diaries, medias: ids.map((diary) => rowOf.media(`${diary}.jpg`, { diary })) })
  // Others hear of it first.
  await nextTurn()
  // Closed before the damage, so that nothing is written over it later.
  db().close()
  await damage(join(home, 'documents/db.sqlite'), place)
  locator.forget(AppDb)

  const read = () => [db().diaryPieceDao.getDiaries().length, db().diaryPieceDao.queryDiaryById('1500')]
  // Which statement meets a bad page first depends on the case, and the first that throws ends the
  // list.
  expect(() => [read(), db().run('REINDEX')]).toThrow('malformed')
  await nextTurn()
  expect(db().diaryPieceDao.getDiaries().length).toBeGreaterThanOrEqual(expected)
  // Each entry has one photo, and the photos of lost entries must stay too.
  expect(db().diaryMediaDao.getAllExistMedias()).toHaveLength(ids.length)
  expect(db().get('PRAGMA quick_check')).toEqual({ quick_check: 'ok' })
  const kept = new Database(String(locator.get(KVHelper).get(damagedFile)), { readonly: true })
  // The kept file must be the damaged one, not a copy of the new.
  expect(kept.pragma('quick_check(1)', { simple: true })).not.toBe('ok')
  kept.close()
})
