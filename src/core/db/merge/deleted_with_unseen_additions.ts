import { diaryPiece } from '#common/tables/entry_table.ts'
import type { Instant } from '#common/time/instant.ts'
import { updateMediasAndComments } from '#core/db/entries/set_deletion_state.ts'
import { mediaKeySql } from '#core/db/media/media_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { comparableEntryText } from './comparable_text_sql.ts'

/**
 * SQL for entries that only one device has deleted for good. Purged entries are left out: the device that has purged an entry
 * no longer has its comments, so nobody can tell which ones it had received.
 */
export const entriesDeletedOnOneDevice = `
  SELECT ours.id, ours.deleted_time > 0 AS isGoneHere
  FROM main.vomo_diary_piece AS ours JOIN batch.vomo_diary_piece AS theirs USING (id)
  WHERE (ours.deleted_time > 0) <> (theirs.deleted_time > 0)
    AND NOT (${comparableEntryText.isPurged('ours')}) AND NOT (${comparableEntryText.isPurged('theirs')})`

/**
 * Returns SQL for entries that one device has deleted for good, although the other device has a comment or media of them that
 * the first one has never received. `received` is the database with all rows of the first device, and `kept` has those of the
 * other device.
 */
function selectEntries(isGoneHere: 0 | 1, received: 'main' | 'source', kept: 'main' | 'batch'): string {
  // Comments and media that were deleted together with their entry have the same update time as the entry
  // (`set_deletion_state.ts`).
  const isKept = (row: string) =>
    `(${row}.deleted = 0 OR entry.deleted = 1 AND ${row}.update_time = entry.update_time)`
  // The device that has deleted the entry may have the same photo under another path, but always with the same key.
  const hasNewMedia = (owner: 'diary' | 'comment', id: string) => `EXISTS (
    SELECT 1 FROM ${kept}.diary_media AS media WHERE media.${owner} = ${id} AND ${isKept('media')} AND NOT EXISTS (
      SELECT 1 FROM ${received}.diary_media AS known
      WHERE known.${owner} = ${id} AND (known.path = media.path OR ${mediaKeySql('known')} = ${mediaKeySql('media')})))`
  return `
    SELECT id FROM (${entriesDeletedOnOneDevice}) JOIN ${kept}.vomo_diary_piece AS entry USING (id)
    WHERE isGoneHere = ${isGoneHere} AND (${hasNewMedia('diary', 'entry.id')} OR EXISTS (
      SELECT 1 FROM ${kept}.vomo_diary_comment AS remark WHERE remark.diary = entry.id AND ${isKept('remark')}
        AND (remark.id NOT IN (SELECT id FROM ${received}.vomo_diary_comment) OR ${hasNewMedia('comment', 'remark.id')})))`
}

/**
 * Finds entries that one device has deleted for good before it received all of their comments and media. Must run before rows
 * are copied.
 */
export const findDeletedWithUnseenAdditions = (db: TableStore): readonly string[] =>
  db
    .all<{ id: string }>(`${selectEntries(1, 'main', 'batch')} UNION ${selectEntries(0, 'source', 'main')}`)
    .map(({ id }) => id)

/** Moves an entry that was deleted for good back to the recycle bin, with the media and comments that were deleted with it. */
export function returnToRecycleBin(db: TableStore, id: string): void {
  const entry = db.row(diaryPiece, 'WHERE id = ? AND deleted = 1 AND deleted_time > 0', id)
  if (!entry) return
  // The update time grows by only 1 ms, so that a later change by the user wins, even if the clock of that device runs behind.
  const updateTime = (entry.updateTime + 1) as Instant
  updateMediasAndComments(
    db,
    id,
    { deleted: true, updateTime },
    'deleted = 1 AND update_time = ?',
    entry.updateTime,
  )
  db.update(diaryPiece, { deletedTime: 0 as Instant, updateTime }, 'id = ?', id)
}
