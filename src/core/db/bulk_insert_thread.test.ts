/*
 * Checks that rows inserted by a worker thread and rows written on the main thread end up together
 * in one database. Both tests start their batches through `BulkInsertThread` without awaiting them
 * at first, so that other work on the same database happens meanwhile: ordinary saves in one, the
 * replacement of a damaged file in the other. Afterwards they count the stored rows.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { chunk } from '#common/collections/chunk.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { testDevice } from '#core/sync/test_device.ts'
import { AppDb } from './app_db.ts'
import { BulkInsertThread } from './bulk_insert_thread.ts'
import { RowsForBulkInsert } from './rows_for_bulk_insert.ts'
import { bodyOf, rowOf, testDiary } from './test_diary.ts'

test('inserts all rows or none, while the user writes', async () => {
  const db = await testDiary({ diaries: [rowOf.diary('known')] })
  const thread = new BulkInsertThread(db)
  onTestFinished(() => thread.close())
  const onRowsInserted = vi.fn()
  db.onRowsInserted = onRowsInserted
  const add = (ids: readonly string[]) => {
    const rows = new RowsForBulkInsert()
    for (const id of ids) {
      rows.insert(diaryPiece, rowOf.diary(id))
      rows.insert(diaryMediaTable, rowOf.media(`${id}.jpg`, { diary: id, thumbnailPath: null }))
    }
    return thread.add(rows)
  }
  const many = Array.from({ length: 5000 }, (_, index) => `new ${index}`)
  const before = db.writeCount
  const added = add(many)
  // `another` is new but `known` is stored already, so this whole batch must be rolled back. If
  // `another` stayed, the row count below would be one too high.
  const refused = add(['another', 'known'])
  let saves = 0
  // Each pass saves one entry and then yields through `setImmediate`. The saves are synchronous,
  // so without this pause the worker's answer could never be received and the loop wouldn't end.
  for (let isAdded = false; !isAdded; ) {
    db.insert(diaryPiece, rowOf.diary(`save ${saves++}`))
    isAdded = await Promise.race([
      added.then(() => true),
      new Promise<false>((next) => setImmediate(next, false)),
    ])
  }
  await expect(refused).rejects.toThrow('UNIQUE')
  expect(db.all('SELECT id FROM vomo_diary_piece')).toHaveLength(1 + many.length + saves)
  expect(db.row(diaryMediaTable, 'WHERE diary = ?', 'new 7')).toEqual(
    expect.objectContaining(rowOf.media('new 7.jpg', { diary: 'new 7' })),
  )
  expect(onRowsInserted).toHaveBeenCalledOnce()
  // Code that compares `writeCount` with an earlier value must notice the rows that the worker thread has inserted.
  expect(db.writeCount).toBeGreaterThan(before + saves)
  // Code that read `writeCount` after the worker thread's commit, but before `onRowsInserted` was called, must notice the
  // inserted rows too.
  let writesBefore = 0
  // The callback inserts nothing and only reads the counter, so the difference checked below can't
  // come from new rows.
  await db.whileThreadInserts(async () => {
    writesBefore = db.writeCount
  })
  expect(db.writeCount).not.toBe(writesBefore)
})

test('keeps the rows that a thread inserts while a damaged file is replaced', async () => {
  const { db, locator } = await testDevice('Phone', {})
  const thread = new BulkInsertThread(db)
  onTestFinished(() => thread.close())
  const event = bodyOf('long '.repeat(3000))
  const ids = Array.from({ length: 900 }, (_, index) => `${index}`)
  const adding = chunk(ids, 300).map((some) => {
    const rows = new RowsForBulkInsert()
    for (const id of some) rows.insert(diaryPiece, rowOf.diary(id, { event }))
    return thread.add(rows)
  })
  // None of the three batches of 300 entries has been awaited yet, so the damage is reported while
  // they are pending.
  db.onDamage()
  await Promise.all(adding)
  await vi.waitUntil(() => locator.get(AppDb) !== db)
  const rescued = locator.get(AppDb)
  rescued.insert(diaryPiece, rowOf.diary('later'))
  expect(rescued.all('PRAGMA integrity_check')).toEqual([{ integrity_check: 'ok' }])
  expect(rescued.rows(diaryPiece)).toHaveLength(ids.length + 1)
  rescued.close()
})
