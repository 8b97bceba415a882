import type { Millis } from '#common/time/millis.ts'
import type { TableStore } from '#core/db/table_store.ts'

const gone = 'SELECT id FROM vomo_diary_piece WHERE deleted = 1 AND deleted_time > 0 AND deleted_time < ?'
const isOfGone = `id IN (${gone}) OR id IN (SELECT id FROM vomo_diary_comment WHERE diary IN (${gone}))`

/**
 * Takes the words of entries out of the file that were deleted for good before a time. Their rows stay, by which other devices
 * learn of the deletion, and no time of them moves: each device forgets by itself. A device that was away for longer, and where
 * somebody has written on, brings such an entry back with the words that it has.
 */
export function purgeDeletedText(db: TableStore, before: Millis): void {
  db.transaction(() => {
    for (const table of ['diary_known_text', 'diary_entry_history']) {
      db.run(`DELETE FROM ${table} WHERE ${isOfGone}`, before, before)
    }
    db.run(`DELETE FROM vomo_diary_comment WHERE diary IN (${gone})`, before)
    db.run(
      `UPDATE vomo_diary_piece SET event = '', thought = '', location = '', extra = ''
       WHERE id IN (${gone}) AND event || thought || location || extra <> ''`,
      before,
    )
  })
}
