import type { DiaryPieceData } from '#common/tables/diary_piece.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'

/**
 * When entries were last changed in the diary from which they came, and under which time they stand here. An import is a
 * change for other devices, and later than all of those: what was written there between the export and it, and comes
 * with the next one, would pass for older than what it replaces.
 */
export function openImportedChanges(db: AppDb): void {
  db.run(`CREATE TABLE IF NOT EXISTS diary_imported_change
    (id TEXT NOT NULL PRIMARY KEY, change_time INTEGER NOT NULL, update_time INTEGER NOT NULL) WITHOUT ROWID`)
}

export function noteImportedChange(db: AppDb, id: string, changeTime: number, updateTime: Millis): void {
  db.run('INSERT OR REPLACE INTO diary_imported_change VALUES (?, ?, ?)', id, changeTime, updateTime)
}

/** Whether an entry has come in with earlier words than these, and nobody has touched it here or on another device. */
export function isStillEarlier(db: AppDb, { id, updateTime }: DiaryPieceData, changeTime: number): boolean {
  const earlier = 'SELECT 1 FROM diary_imported_change WHERE id = ? AND update_time = ? AND change_time < ?'
  return db.get(earlier, id, updateTime, changeTime) !== undefined
}
