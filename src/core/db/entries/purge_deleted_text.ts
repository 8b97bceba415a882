import type { Instant } from '#common/time/instant.ts'
import type { TableStore } from '#core/db/table_store.ts'

const purgedEntries =
  'SELECT id FROM vomo_diary_piece WHERE deleted = 1 AND deleted_time > 0 AND deleted_time < ?'
const belongsToPurged = `id IN (${purgedEntries})
  OR id IN (SELECT id FROM vomo_diary_comment WHERE diary IN (${purgedEntries}))`

/**
 * Removes the texts of entries that were deleted for good before the given time. Their rows stay as tombstones, by which other
 * devices receive the deletion. Update times stay too, because each device purges by itself. If a device was offline for
 * longer and has changed such an entry, the entry comes back with that device's text.
 */
export function purgeDeletedText(db: TableStore, before: Instant): void {
  db.transaction(() => {
    for (const table of ['diary_known_text', 'diary_entry_history']) {
      db.run(`DELETE FROM ${table} WHERE ${belongsToPurged}`, before, before)
    }
    db.run(`DELETE FROM vomo_diary_comment WHERE diary IN (${purgedEntries})`, before)
    db.run(
      `UPDATE vomo_diary_piece SET event = '', thought = '', location = '', extra = ''
       WHERE id IN (${purgedEntries}) AND event || thought || location || extra <> ''`,
      before,
    )
  })
}
