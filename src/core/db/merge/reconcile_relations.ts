import type { TableStore } from '#core/db/table_store.ts'
import { removeDuplicateLinks } from './merge_duplicate_tags.ts'

/** Those of which the attached diary tells something. */
const touched = `(
  SELECT id FROM there.vomo_diary_piece UNION SELECT diary FROM there.vomo_diary_comment
  UNION SELECT piece_id FROM there.vomo_diary_piece_tag_rel UNION SELECT diary FROM there.diary_media
  UNION SELECT diary FROM main.vomo_diary_comment WHERE id IN (SELECT comment FROM there.diary_media))`
const entry = `(SELECT * FROM main.vomo_diary_piece WHERE id IN ${touched}) AS entry`
const wentBefore = 'entry.deleted = 1 AND entry.update_time >'

/** One device deletes an entry while another adds to it. What is older than the deletion goes along. */
const putAway = [
  `UPDATE diary_media SET deleted = 1, update_time = entry.update_time FROM ${entry}
   WHERE diary_media.deleted = 0 AND entry.id = diary_media.diary AND ${wentBefore} diary_media.update_time`,
  `UPDATE diary_media SET deleted = 1, update_time = entry.update_time FROM vomo_diary_comment AS remark, ${entry}
   WHERE diary_media.deleted = 0 AND remark.id = diary_media.comment AND entry.id = remark.diary
     AND ${wentBefore} diary_media.update_time`,
  `UPDATE vomo_diary_comment SET deleted = 1, update_time = entry.update_time FROM ${entry}
   WHERE vomo_diary_comment.deleted = 0 AND entry.id = diary AND ${wentBefore} vomo_diary_comment.update_time`,
]

/** A link is deleted on its entry's side together with the entry alone, and lives again with it. */
const followEntries = `
  UPDATE vomo_diary_piece_tag_rel
  SET diary_deleted = entry.deleted, diary_deleted_time = max(diary_deleted_time + 1, entry.update_time)
  FROM ${entry} WHERE entry.id = piece_id AND diary_deleted <> entry.deleted AND tag_deleted = 0`

/** Both devices may have added to an entry. That is no change by anybody, so the entry keeps its time. */
const count = `
  UPDATE vomo_diary_piece SET image_count = medias, thought_count = comments FROM (
    SELECT entry.id AS counted,
      (SELECT count(*) FROM diary_media WHERE diary = entry.id AND deleted = 0) AS medias,
      (SELECT count(*) FROM vomo_diary_comment WHERE diary = entry.id AND deleted = 0) AS comments
    FROM ${entry} WHERE deleted = 0)
  WHERE id = counted AND (image_count <> medias OR thought_count <> comments)`

/** The rows of another diary have come one by one: brings together again what belongs together. */
export function reconcileRelations(db: TableStore): void {
  for (const statement of [...putAway, followEntries, count]) db.run(statement)
  removeDuplicateLinks(db, `piece_id IN ${touched}`)
}
