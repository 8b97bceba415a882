import type { SqlValue } from '#core/db/connection.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { isDuplicateLink } from '#core/db/tags/tag_links.ts'

/** SQL for tags that have the same name and parent tag as an older tag. `kept` is the oldest of them. */
const duplicateTags = `
  SELECT tag.id, (
    SELECT id FROM vomo_diary_tag AS other
    WHERE other.deleted = 0 AND other.tag = tag.tag AND coalesce(other.parent_tag_id, '') = coalesce(tag.parent_tag_id, '')
    ORDER BY create_time, id LIMIT 1) AS kept
  FROM vomo_diary_tag AS tag WHERE kept <> id AND (coalesce(parent_tag_id, '') <> '') = ?`

/** Removes duplicate links between an entry and a tag, which two devices have created. All devices keep the same link. */
export function removeDuplicateTagLinks(db: TableStore, which: string, ...values: SqlValue[]): void {
  db.run(
    `UPDATE vomo_diary_piece_tag_rel SET tag_deleted = 1, tag_deleted_time = tag_deleted_time + 1
     WHERE ${which} AND ${isDuplicateLink}`,
    ...values,
  )
}

/**
 * Merges tags that were created with the same name on several devices. The oldest tag gets all entries, so all devices get the
 * same result.
 */
export function mergeDuplicateTags(db: TableStore): void {
  for (const hasParent of [false, true]) {
    for (const { id, kept } of db.all<{ id: string; kept: string }>(duplicateTags, hasParent)) {
      db.run(
        `UPDATE vomo_diary_piece_tag_rel SET tag_id = ?, tag_deleted_time = tag_deleted_time + 1
         WHERE tag_id = ? AND tag_deleted = 0`,
        kept,
        id,
      )
      db.run(
        'UPDATE vomo_diary_tag SET parent_tag_id = ?, update_time = update_time + 1 WHERE parent_tag_id = ?',
        kept,
        id,
      )
      db.run(
        'UPDATE vomo_diary_tag SET deleted = 1, update_time = update_time + 1 WHERE id = ? AND deleted = 0',
        id,
      )
      removeDuplicateTagLinks(db, 'tag_id = ?', kept)
    }
  }
}
