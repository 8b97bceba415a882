import { expect, test } from 'vitest'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import type { Millis } from '#common/time/millis.ts'
import { rowOf, testDiary } from '#core/db/test_diary.ts'

const { rel, tag } = rowOf

test('the entries of a tag move to another, and none has it twice', async () => {
  const db = await testDiary({
    rels: [rel('a#old'), rel('b#old'), rel('b#new'), rel('c#old', { tagDeleted: true })],
  })
  const { moveRel, getAllRelList, countRelsByTag } = db.diaryTagRelDao
  expect(moveRel('old', 'old')).toBe(0)
  expect(countRelsByTag()).toEqual({ old: 2, new: 1 })

  expect(moveRel('old', 'new')).toBe(3)
  expect(getAllRelList().map(({ pieceId, tagId }) => `${pieceId}#${tagId}`)).toEqual(['a#new', 'b#new'])
  expect(db.rows(diaryPieceTagRel, "WHERE tag_id = 'old'")).toEqual([])
})

test('links are taken off entries, one by one or with their tag', async () => {
  const db = await testDiary({
    tags: [tag('x'), tag('y')],
    rels: [rel('a#x'), rel('b#x'), rel('a#y'), rel('b#y')],
  })
  const { removeDiaryFromTag, delRelByIds, getAllRelList, addDiaryTagRel } = db.diaryTagRelDao
  const live = () => getAllRelList().map(({ id }) => id)

  expect(removeDiaryFromTag(['a', 'c'], 'x')).toBe(1)
  expect(delRelByIds(['b#y'])).toBe(1)
  expect(live()).toEqual(['b#x', 'a#y'])

  const [y] = db.diaryTagDao.getUnDeletedTags().filter(({ id }) => id === 'y')
  if (y) db.diaryTagDao.updateAll([{ ...y, deleted: true }])
  expect(live()).toEqual(['b#x'])

  const [stored] = getAllRelList()
  if (!stored) throw new Error('No link is left')
  expect(addDiaryTagRel({ ...stored, pieceId: 'late' })).toBe(false)
  expect(addDiaryTagRel({ ...stored, pieceId: 'c', createTime: (stored.createTime + 1) as Millis })).toBe(
    true,
  )
  expect(getAllRelList()).toMatchObject([{ pieceId: 'c' }])
})
