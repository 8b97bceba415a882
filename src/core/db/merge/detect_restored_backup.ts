import { statSync, writeFileSync } from 'node:fs'
import { Logger } from '#common/logging/logger.ts'
import { now } from '#common/time/clock.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { writeHistoriesSoFar } from './entry_histories.ts'

/** When the mark beside the diary's file was written, as the system says. */
export const ownFileSql = 'CREATE TABLE IF NOT EXISTS diary_own_file (number INTEGER NOT NULL)'

const markBeside = ({ path }: TableStore) => `${path}-mark`

const timeOfMark = (db: TableStore): number | undefined =>
  statSync(markBeside(db), { throwIfNoEntry: false })?.ctimeMs

/**
 * A phone that gets the diary back from a backup has an earlier one, perhaps in the very same file. Entries of which nobody had
 * heard may be on other devices by now, and somebody may have written on in them there: from here on they count as heard of.
 *
 * The folder may also have been copied while the diary was off, and be written on in here and there. What was written until
 * then has to be one change, which both find at their next start, or it would stand there twice.
 */
export function detectRestoredBackup(db: TableStore): void {
  const known = db.get<{ number: number }>('SELECT number FROM diary_own_file')
  const isOther = !known || known.number !== timeOfMark(db)
  try {
    if (known) {
      db.transaction(() => {
        if (isOther) db.run('DELETE FROM diary_known_text WHERE update_time = 0')
        writeHistoriesSoFar(db)
      })
    }
    if (isOther) writeFileMark(db)
  } catch (error) {
    // On a full disk the diary can still be read. The next start is early enough.
    new Logger('AppDb').warning('Could not note the file', error)
  }
}

/**
 * Others can hear from now on what the diary says. A backup from before that doesn't know the new mark; and one that brings
 * its own mark along can't bring the time at which the system has written it.
 */
export function writeFileMark(db: TableStore): void {
  writeFileSync(markBeside(db), String(now()))
  db.transaction(() => {
    db.run('DELETE FROM diary_own_file')
    db.run('INSERT INTO diary_own_file VALUES (?)', timeOfMark(db) ?? 0)
  })
}
