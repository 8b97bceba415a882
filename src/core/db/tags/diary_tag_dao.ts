/*
 * Reads tags that aren't deleted, and writes lists of them with one transaction per list. Adding
 * leaves out null fields, so it can't detach a tag from its parent; updating overwrites all
 * columns, nulls included, and can.
 */
import { DiaryTagData, diaryTag } from '#common/tables/diary_tag.ts'
import { isOneOf } from '#core/db/entries/entry_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import type { DiaryTagDao } from './diary_tag_dao_api.ts'
import { createDiaryTagRelDao } from './diary_tag_rel_dao.ts'

export function createDiaryTagDao(db: TableStore): DiaryTagDao {
  const rels = createDiaryTagRelDao(db)

  const addTags: DiaryTagDao['addTags'] = (tags) =>
    db.transaction(() => {
      for (const tag of tags) db.upsert(diaryTag, DiaryTagData.toCompanion(tag))
    })

  return {
    queryChildren: (tagIds) =>
      db.rows(diaryTag, `WHERE deleted = 0 AND parent_tag_id ${isOneOf}`, JSON.stringify(tagIds)),
    getUnDeletedTags: () => db.rows(diaryTag, 'WHERE deleted = 0'),
    getAllTags: () => db.rows(diaryTag, 'WHERE deleted = 0 ORDER BY create_time DESC'),

    addTags,
    addAll: addTags,

    updateAll: (tags) =>
      db.transaction(() => {
        for (const tag of tags) {
          db.replace(diaryTag, tag)
          // `getAllRelList` and `countRelsByTag` check the flags of the link, not the tag's row,
          // so the links must be marked too.
          if (tag.deleted) rels.markRelDeletedByTag(tag.id)
        }
      }),
  }
}
