/*
 * Checks what reading entries returns for one entry that has media, comments and tag links in
 * every state. The rows are stored out of order and mixed with deleted and unrelated ones, so that
 * both sorting and filtering show in the result.
 */
import { expect, test } from 'vitest'
import type { Instant } from '#common/time/instant.ts'
import { rowOf, testDiary } from '#core/db/test_diary.ts'

const { diary, media, comment, rel } = rowOf

test('returns an entry with its photos, comments and tags in order, without deleted ones', async () => {
  // The quotes and the SQL in this id would break any query that pasted it into its text instead
  // of passing it as a value.
  const id = `it's "mine"; DROP TABLE vomo_diary_piece; --`
  const db = await testDiary({
    diaries: [diary(id), diary('other'), diary('deleted', { deleted: true })],
    medias: [
      media('second', { diary: id, position: 2 }),
      media('first', { diary: id, position: 1 }),
      media('deleted', { diary: id, deleted: true }),
      media('of a newer version', { diary: id, mediaType: 9 }),
      media('of a comment', { comment: 'later' }),
      media('of nobody', {}),
    ],
    comments: [
      comment('later', id, { createTime: 9e12 as Instant }),
      comment('sooner', id),
      comment('deleted', id, { deleted: true }),
    ],
    rels: [
      rel(`${id}#b`, { createTime: 2 as Instant }),
      rel(`${id}#a`, { createTime: 1 as Instant }),
      rel(`${id}#off`, { tagDeleted: true }),
    ],
  })
  const { queryDiaryById, queryDiariesByIds } = db.diaryPieceDao

  // Arrays must match in length here, so the deleted rows, the media of type 9 and the link to the
  // deleted tag would each fail the test if they appeared.
  expect(queryDiaryById(id)).toMatchObject({
    id,
    medias: [{ path: 'first' }, { path: 'second' }],
    comments: [
      { id: 'sooner', medias: [] },
      { id: 'later', medias: [{ path: 'of a comment' }] },
    ],
    rels: [{ tagId: 'a' }, { tagId: 'b' }],
  })
  expect(queryDiaryById('other')).toMatchObject({ medias: [], comments: [], rels: [] })
  expect([queryDiaryById('deleted'), queryDiaryById('nobody')]).toEqual([null, null])
  // Deleted and unknown ids are skipped without leaving a gap: two of the four remain.
  expect(queryDiariesByIds(['other', 'deleted', id, 'nobody'])).toHaveLength(2)
  expect(db.diaryPieceDao.queryDeletedDiariesByIds(['other', 'deleted'])).toMatchObject([{ id: 'deleted' }])
})
