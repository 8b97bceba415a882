import { type DiaryPieceTagRelData, diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import type { SqlValue } from '#core/db/connection.ts'
import { newId } from '#core/db/new_id.ts'
import type { TableStore } from '#core/db/table_store.ts'

export const isOfEntryAndTag = 'piece_id = ? AND tag_id = ?'

/**
 * SQL condition for a duplicate link between an entry and a tag. All devices must keep the same link, the one with the lowest
 * id. Otherwise each device could delete the link that the other one keeps, and the entry would lose the tag. The "+" makes
 * SQLite search the few links of the entry: a tag can have thousands.
 */
export const isDuplicateLink = `
  tag_deleted = 0 AND diary_deleted = 0 AND EXISTS (
    SELECT 1 FROM vomo_diary_piece_tag_rel AS other
    WHERE other.piece_id = vomo_diary_piece_tag_rel.piece_id AND +other.tag_id = vomo_diary_piece_tag_rel.tag_id
      AND other.id < vomo_diary_piece_tag_rel.id AND other.tag_deleted = 0 AND other.diary_deleted = 0)`

/**
 * Adds a tag to an entry. If the entry had the tag before, its deleted link is restored. Returns whether the tag is new to the
 * entry. To tag many entries, read their links at once and pass them as `links`.
 */
export function attachTag(
  db: TableStore,
  diaryId: string,
  tagId: string,
  createTime: Instant,
  links: readonly DiaryPieceTagRelData[] = db.rows(
    diaryPieceTagRel,
    `WHERE ${isOfEntryAndTag}`,
    diaryId,
    tagId,
  ),
): boolean {
  if (db.get('SELECT 1 FROM vomo_diary_tag WHERE id = ? AND deleted = 1', tagId)) return false
  if (links.some(({ diaryDeleted, tagDeleted }) => !diaryDeleted && !tagDeleted)) return false
  const [known] = links
  if (known) {
    const time = now()
    const living = { diaryDeleted: false, tagDeleted: false, diaryDeletedTime: time, tagDeletedTime: time }
    db.update(diaryPieceTagRel, { ...living, createTime }, 'id = ?', known.id)
  } else {
    db.insert(diaryPieceTagRel, { id: newId(), pieceId: diaryId, tagId, createTime })
  }
  return true
}

/** Removes tags from entries. `where` selects the links, which are marked as deleted for both the entry and the tag. */
export function deleteTagLinks(db: TableStore, where: string, ...values: SqlValue[]): number {
  const time = now()
  const deleted = { diaryDeleted: true, tagDeleted: true, diaryDeletedTime: time, tagDeletedTime: time }
  return db.update(diaryPieceTagRel, deleted, where, ...values)
}
