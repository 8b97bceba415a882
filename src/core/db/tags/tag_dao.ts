/*
 * Reads the tags that aren't deleted, and adds or replaces lists of them in a transaction.
 * Replacing a tag with a deleted one also marks the tag side of its links.
 */
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { DiaryTagData, diaryTag } from '#common/tables/tag_table.ts'
import { now } from '#common/time/clock.ts'
import type { TableStore } from '#core/db/table_store.ts'
import type { DiaryTagDao } from './tag_dao_api.ts'

export function createTagDao(db: TableStore): DiaryTagDao {
  return {
    getUnDeletedTags: () => db.rows(diaryTag, 'WHERE deleted = 0'),

    addTags: (tags) =>
      db.transaction(() => {
        for (const tag of tags) db.upsert(diaryTag, DiaryTagData.toCompanion(tag))
      }),

    updateAll: (tags) =>
      db.transaction(() => {
        const removed = { tagDeleted: true, tagDeletedTime: now() }
        for (const tag of tags) {
          // Must be given whole rows: a null here clears the stored column, whereas `addTags`
          // would keep it.
          db.replace(diaryTag, tag)
          if (tag.deleted) db.update(diaryPieceTagRel, removed, 'tag_id = ?', tag.id)
        }
      }),
  }
}
