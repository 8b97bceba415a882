/*
 * Sends two batches of rows through an `AddingThread` while the test itself keeps writing to the
 * same diary. The first batch must arrive complete, the second must leave nothing behind, and the
 * saves in between must succeed.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { AddingThread } from './adding_thread.ts'
import { NewRows } from './new_rows.ts'
import { rowOf, testDiary } from './test_diary.ts'

test('a thread adds all rows or none, while somebody writes', async () => {
  const db = await testDiary({ diaries: [rowOf.diary('known')] })
  const thread = new AddingThread(db)
  onTestFinished(() => thread.close())
  const told = vi.fn()
  db.onAdded = told
  const add = (ids: readonly string[]) => {
    const rows = new NewRows()
    for (const id of ids) {
      rows.insert(diaryPiece, rowOf.diary(id))
      rows.insert(diaryMediaTable, rowOf.media(`${id}.jpg`, { diary: id, thumbnailPath: null }))
    }
    return thread.add(rows)
  }
  const many = Array.from({ length: 5000 }, (_, index) => `new ${index}`)
  const before = db.writes
  const added = add(many)
  // `known` is already stored, so the whole batch fails, including the valid `another`.
  const refused = add(['another', 'known'])
  let saves = 0
  // Each round saves one entry, then yields a turn of the event loop. `setImmediate` wins the race
  // until the thread has finished.
  for (let isAdded = false; !isAdded; ) {
    db.insert(diaryPiece, rowOf.diary(`save ${saves++}`))
    isAdded = await Promise.race([
      added.then(() => true),
      new Promise<false>((next) => setImmediate(next, false)),
    ])
  }
  await expect(refused).rejects.toThrow('UNIQUE')
  // The 1 is `known`. If `another` had stayed, the count would be one higher.
  expect(db.all('SELECT id FROM vomo_diary_piece')).toHaveLength(1 + many.length + saves)
  expect(db.row(diaryMediaTable, 'WHERE diary = ?', 'new 7')).toEqual(
    expect.objectContaining(rowOf.media('new 7.jpg', { diary: 'new 7' })),
  )
  // Only the successful batch is announced.
  expect(told).toHaveBeenCalledOnce()
  // Whoever has noted the number before must see that the diary has changed since.
  expect(db.writes).toBeGreaterThan(before + saves)
})
