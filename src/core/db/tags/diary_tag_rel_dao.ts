/*
 * Reads and changes the links between entries and tags. A link has one deleted flag for its entry
 * and one for its tag, and counts as living while both are 0. Removal sets flags and times through
 * `TableStore.update` and keeps the row, so that a merge can pass the change on.
 */
import { Logger } from '#common/logging/logger.ts'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import { now } from '#common/time/clock.ts'
import type { SqlValue } from '#core/db/connection.ts'
import { isOneOf } from '#core/db/entries/entry_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import type { DiaryTagRelDao } from './diary_tag_rel_dao_api.ts'

const logger = new Logger('AppDb')

export function createDiaryTagRelDao(db: TableStore): DiaryTagRelDao {
  return {
    getAllRelList: () => db.rows(diaryPieceTagRel, 'WHERE diary_deleted = 0 AND tag_deleted = 0'),

    countRelsByTag() {
      const counts = db.all<{ id: string; count: number }>(`
        SELECT tag_id AS id, count(*) AS count FROM vomo_diary_piece_tag_rel
        WHERE diary_deleted = 0 AND tag_deleted = 0 GROUP BY tag_id`)
      return Object.fromEntries(counts.map(({ id, count }) => [id, count]))
    },

    addDiaryTagRel(rel) {
      logger.fine(`addDiaryPieceTagRel - ${rel.id}`)
      // A stored link gives way only to one with a later creation time. With 100 stored, a link
      // with 100 writes nothing and returns false.
      return db.upsert(diaryPieceTagRel, rel, 'vomo_diary_piece_tag_rel.create_time < excluded.create_time')
    },

    addAllDiaryTagRel: (rels) =>
      db.transaction(() => {
        for (const rel of rels) db.upsert(diaryPieceTagRel, rel)
      }),

    updateDiaryPieceTagRel: (rel) => db.replace(diaryPieceTagRel, rel),

    delRelByIds: (ids) => deleteRels(db, `id ${isOneOf}`, JSON.stringify(ids)),

    removeDiaryFromTag: (diaryIds, tagId) =>
      deleteRels(db, `tag_id = ? AND piece_id ${isOneOf}`, tagId, JSON.stringify(diaryIds)),

    // Leaves the entry's flag as it is, since only the tag is gone.
    markRelDeletedByTag: (tagId) =>
      db.update(diaryPieceTagRel, { tagDeleted: true, tagDeletedTime: now() }, 'tag_id = ?', tagId),

    moveRel(sourceTagId, targetTagId) {
      if (sourceTagId === targetTagId) return 0
      return db.transaction(() => {
        // An entry that has both would show the target twice, and count twice for it.
        deleteRels(
          db,
          `tag_id = ? AND tag_deleted = 0 AND piece_id IN (
            SELECT piece_id FROM vomo_diary_piece_tag_rel WHERE tag_id = ? AND tag_deleted = 0)`,
          sourceTagId,
          targetTagId,
        )
        // By the time of its tag side other devices see that the link has changed.
        const moved = { tagId: targetTagId, createTime: now(), tagDeletedTime: now() }
        // This matches deleted links too, including those deleted just above, so no row keeps the
        // source tag and the result can exceed the number of living links moved.
        return db.update(diaryPieceTagRel, moved, 'tag_id = ?', sourceTagId)
      })
    },
  }
}

/** Takes tags off entries: the link dies on both sides. */
export function deleteRels(db: TableStore, where: string, ...values: SqlValue[]): number {
  // Both sides get the same time, unless a stored one isn't earlier: with 500 stored, 400 here and
  // a `timeStep` of 7, `update` writes 507.
  const time = now()
  const deleted = { diaryDeleted: true, tagDeleted: true, diaryDeletedTime: time, tagDeletedTime: time }
  return db.update(diaryPieceTagRel, deleted, where, ...values)
}
