import type { TableStore } from '#core/db/table_store.ts'
import { removeDuplicateTagLinks } from './merge_duplicate_tags.ts'

/** SQL for the ids of entries for which the current batch of the merge has any rows. */
const entriesInBatch = `(
  SELECT id FROM batch.vomo_diary_piece UNION SELECT diary FROM batch.vomo_diary_comment
  UNION SELECT piece_id FROM batch.vomo_diary_piece_tag_rel UNION SELECT diary FROM batch.diary_media
  UNION SELECT diary FROM main.vomo_diary_comment WHERE id IN (SELECT comment FROM batch.diary_media))`
const entry = `(SELECT * FROM main.vomo_diary_piece WHERE id IN ${entriesInBatch}) AS entry`
const isDeletedAfter = 'entry.deleted = 1 AND entry.update_time >='

/**
 * Deletes media and comments that are not newer than the deletion of their entry. Another device may have added them before it
 * knew of the deletion.
 */
const deleteWithEntry = [
  `UPDATE diary_media SET deleted = 1, update_time = entry.update_time FROM ${entry}
   WHERE diary_media.deleted = 0 AND entry.id = diary_media.diary AND ${isDeletedAfter} diary_media.update_time`,
  `UPDATE diary_media SET deleted = 1, update_time = entry.update_time FROM vomo_diary_comment AS remark, ${entry}
   WHERE diary_media.deleted = 0 AND remark.id = diary_media.comment AND entry.id = remark.diary
     AND ${isDeletedAfter} diary_media.update_time`,
  `UPDATE vomo_diary_comment SET deleted = 1, update_time = entry.update_time FROM ${entry}
   WHERE vomo_diary_comment.deleted = 0 AND entry.id = diary AND ${isDeletedAfter} vomo_diary_comment.update_time`,
]

/**
 * SQL that updates the links between entries and tags. Each link has a deletion flag for the entry's side, which must be the
 * same as that of the entry.
 */
const updateLinks = `
  UPDATE vomo_diary_piece_tag_rel
  SET diary_deleted = entry.deleted, diary_deleted_time = max(diary_deleted_time + 1, entry.update_time)
  FROM ${entry} WHERE entry.id = piece_id AND diary_deleted <> entry.deleted AND tag_deleted = 0`

/**
 * Corrects the stored numbers of an entry's media and comments. The entry keeps its update time, because no user has changed
 * it.
 */
const updateCounts = `
  UPDATE vomo_diary_piece SET image_count = medias, thought_count = comments FROM (
    SELECT entry.id AS counted,
      (SELECT count(*) FROM diary_media WHERE diary = entry.id AND deleted = 0) AS medias,
      (SELECT count(*) FROM vomo_diary_comment WHERE diary = entry.id AND deleted = 0) AS comments
    FROM ${entry} WHERE deleted = 0)
  WHERE id = counted AND (image_count <> medias OR thought_count <> comments)`

/** Makes deletions, tag links and counts of entries consistent after a merge has copied rows one by one. */
export function reconcileDeletionsAndCounts(db: TableStore): void {
  for (const statement of [...deleteWithEntry, updateLinks, updateCounts]) db.run(statement)
  removeDuplicateTagLinks(db, `piece_id IN ${entriesInBatch}`)
}
