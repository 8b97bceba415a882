import { statSync, writeFileSync } from 'node:fs'
import { Logger } from '#common/logging/logger.ts'
import { now } from '#common/time/clock.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { recordAllEdits } from './crdt_history_table.ts'

/** Creates the table for the change time (ctime) of the mark file, a small file beside the database. */
export const fileMarkTableSql = 'CREATE TABLE IF NOT EXISTS diary_own_file (number INTEGER NOT NULL)'

const markBeside = ({ path }: TableStore) => `${path}-mark`

const timeOfMark = (db: TableStore): number | undefined =>
  statSync(markBeside(db), { throwIfNoEntry: false })?.ctimeMs

/**
 * Detects a database that was restored from a backup or copied with its folder: the change time of the mark file differs from
 * the stored one.
 *
 * Since the backup, other devices may have received entries that are still marked as never shared here, and may have changed
 * them. So those marks are removed.
 *
 * After a copy, both databases may be edited. Edits from before the copy must be one and the same change in both, or the next
 * merge would insert their words twice. So each start writes all edits so far into the histories, even if no copy
 * was detected.
 */
export function detectRestoredBackup(db: TableStore): void {
  const known = db.get<{ number: number }>('SELECT number FROM diary_own_file')
  const isOther = !known || known.number !== timeOfMark(db)
  try {
    if (known) {
      db.transaction(() => {
        recordAllEdits(db)
        if (isOther) db.run('DELETE FROM diary_known_text WHERE update_time = 0')
        else
          db.run("UPDATE diary_known_text SET event = '', facts = '{}' WHERE update_time = 0 AND event <> ''")
      })
    }
    if (isOther) writeFileMark(db)
  } catch (error) {
    // The mark file can't be written, perhaps because the disk is full. The diary can still be read, and the next start tries
    // again.
    new Logger('AppDb').warning('Could not write the mark file of the database', error)
  }
}

/**
 * Writes the mark file and stores its change time in the database. Must be called whenever other devices can receive a new
 * snapshot. An older backup of the database then has another change time, which reveals that it was restored. Restoring the
 * mark file too doesn't hide this, because the system gives it a new change time.
 */
export function writeFileMark(db: TableStore): void {
  writeFileSync(markBeside(db), String(now()))
  db.transaction(() => {
    db.run('DELETE FROM diary_own_file')
    db.run('INSERT INTO diary_own_file VALUES (?)', timeOfMark(db) ?? 0)
  })
}
