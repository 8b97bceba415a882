/*
 * Checks how links between entries and tags change when a tag is moved, added, removed or deleted.
 * Each test fills its own database, calls the DAO, and compares the links that neither side has
 * deleted.
 */
import { expect, test } from 'vitest'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { rowOf, testDiary } from '#core/db/test_diary.ts'

const { rel, tag } = rowOf

const living = (db: AppDb) =>
  db
    .rows(diaryPieceTagRel, 'WHERE diary_deleted = 0 AND tag_deleted = 0 ORDER BY create_time, piece_id')
    .map(({ pieceId, tagId }) => `${pieceId}#${tagId}`)

test('the entries of a tag move to another, and none has it twice', async () => {
  const db = await testDiary({
    rels: [rel('a#old'), rel('b#old'), rel('b#new'), rel('c#old', { tagDeleted: true })],
  })
  const { moveRel, countRelsByTag } = db.diaryTagRelDao
  expect(moveRel('old', 'old')).toBe(0)
  // Moving a tag to itself has changed nothing. The link of c isn't counted, because its tag side
  // is deleted.
  expect(countRelsByTag()).toEqual({ old: 2, new: 1 })

  expect(moveRel('old', 'new')).toBe(3)
  expect(living(db)).toEqual(['b#new', 'a#new'])
  expect(db.rows(diaryPieceTagRel, "WHERE tag_id = 'old'")).toEqual([])
})

test('tags are put on entries once, and come off one by one or with their tag', async () => {
  const db = await testDiary({
    tags: [tag('x'), tag('y'), tag('gone', { deleted: true })],
    rels: [rel('a#x'), rel('b#x', { diaryDeleted: true, tagDeleted: true })],
  })
  const { addTagsToDiaries, removeDiaryFromTag } = db.diaryTagRelDao
  // Of six pairs, two have the deleted tag and a#x exists already, which leaves b#x, a#y and b#y.
  expect(addTagsToDiaries(['a', 'b'], ['x', 'y', 'gone'])).toBe(3)
  expect(living(db)).toEqual(['a#x', 'b#x', 'a#y', 'b#y'])
  // Two links were stored and two inserted: b#x was restored in its old row.
  expect(db.rows(diaryPieceTagRel)).toHaveLength(4)

  expect(removeDiaryFromTag(['a', 'c'], 'x')).toBe(1)
  const [y] = db.diaryTagDao.getUnDeletedTags().filter(({ id }) => id === 'y')
  if (y) db.diaryTagDao.updateAll([{ ...y, deleted: true }])
  expect(living(db)).toEqual(['b#x'])
})
