/*
 * Checks the DAO for links between entries and tags: moving, adding, removing and counting. The
 * first two tests compare the remaining active links, and the last one compares the counts with
 * the lists that the entry DAO returns for the same tags.
 */
import { expect, test } from 'vitest'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import type { Instant } from '#common/time/instant.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { rowOf, testDiary } from '#core/db/test_diary.ts'

const { diary, rel, tag } = rowOf

/**
 * Sorting by creation time makes the order of changes visible; the entry id decides between links
 * with equal times.
 */
const activeRelations = (db: AppDb) =>
  db
    .rows(diaryPieceTagRel, 'WHERE diary_deleted = 0 AND tag_deleted = 0 ORDER BY create_time, piece_id')
    .map(({ pieceId, tagId }) => `${pieceId}#${tagId}`)

test('moves the entries of a tag to another one without duplicates', async () => {
  const db = await testDiary({
    rels: [rel('a#old'), rel('b#old'), rel('b#new'), rel('c#old', { tagDeleted: true })],
  })
  const { moveRel } = db.diaryTagRelDao
  expect(moveRel('old', 'old')).toBe(0)
  // All three rows of the old tag count, although b#old is deleted first and c#old was deleted
  // before. Only a#old arrives as an active link.
  expect(moveRel('old', 'new')).toBe(3)
  // a#new comes last because moving sets its creation time to now, while b#new keeps the fixed
  // time of the test rows.
  expect(activeRelations(db)).toEqual(['b#new', 'a#new'])
  expect(db.rows(diaryPieceTagRel, "WHERE tag_id = 'old'")).toEqual([])
})

test('adds a tag to an entry only once, and removes it alone or with the deleted tag', async () => {
  const db = await testDiary({
    tags: [tag('x'), tag('y'), tag('gone', { deleted: true })],
    rels: [rel('a#x'), rel('b#x', { diaryDeleted: true, tagDeleted: true })],
  })
  const { addTagsToDiaries, removeDiaryFromTag } = db.diaryTagRelDao
  expect(addTagsToDiaries(['a', 'b'], ['x', 'y', 'gone'])).toBe(3)
  // y is second in the list of tags, so its links are created 1 ms after the restored b#x.
  expect(activeRelations(db)).toEqual(['a#x', 'b#x', 'a#y', 'b#y'])
  expect(db.rows(diaryPieceTagRel)).toHaveLength(4)

  expect(removeDiaryFromTag(['a', 'c'], 'x')).toBe(1)
  const [y] = db.diaryTagDao.getUnDeletedTags().filter(({ id }) => id === 'y')
  if (y) db.diaryTagDao.updateAll([{ ...y, deleted: true }])
  expect(activeRelations(db)).toEqual(['b#x'])
})

test('counts the entries that the list of a tag shows', async () => {
  const db = await testDiary({
    diaries: [...'abcd'].map((id) => diary(id)),
    tags: [
      tag('up'),
      tag('down', { parentTagId: 'up' }),
      tag('gone', { parentTagId: 'up', deleted: true }),
      tag('none'),
    ],
    rels: [
      ...['a#up', 'a#down', 'b#down', 'c#gone', 'd#up'].map((id) => rel(id)),
      rel('b#up', { tagDeleted: true, diaryDeleted: true }),
      // A second link between the same entry and tag, as when two devices have added the tag.
      rel('b#down', { id: 'twice' }),
    ],
  })
  // Without this, d would count for "up" as well, and `own` would be 2.
  db.diaryPieceDao.markDiariesDeleted(['d'], true, 9 as Instant)
  const counts = db.diaryTagRelDao.countDiariesByTag()
  // "up" itself has just a; its child "down" adds b, and a isn't counted again, so `all` is 2. c
  // is missing because a deleted child tag doesn't pass its entries on to the parent.
  expect(counts).toMatchObject({ up: { own: 1, all: 2 }, down: { own: 2, all: 2 } })
  for (const id of ['up', 'down', 'none']) {
    expect(db.diaryPieceDao.getOutlines({ of: 'tag', id })).toHaveLength(counts[id]?.all ?? 0)
  }
})
