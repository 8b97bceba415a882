import { statSync } from 'node:fs'
import { Logger } from '#common/logging/logger.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { writeHistoriesSoFar } from './entry_histories.ts'

/** The file that the diary was in when it was opened last, by the number that the disk has given it. */
export const ownFileSql = 'CREATE TABLE IF NOT EXISTS diary_own_file (number INTEGER NOT NULL)'

/**
 * A phone that gets the diary back from a backup has it in another file. Entries of which nobody had heard may be on other
 * devices by now, and somebody may have written on in them there: from here on they count as heard of.
 */
export function noticeCopy(db: TableStore): void {
  const { ino } = statSync(db.path)
  const known = db.get<{ number: number }>('SELECT number FROM diary_own_file')
  if (known?.number === ino) return
  try {
    db.transaction(() => {
      if (known) {
        db.run('DELETE FROM diary_known_text WHERE update_time = 0')
        writeHistoriesSoFar(db)
      }
      db.run('DELETE FROM diary_own_file')
      db.run('INSERT INTO diary_own_file VALUES (?)', ino)
    })
  } catch (error) {
    // On a full disk the diary can still be read. The next start is early enough.
    new Logger('AppDb').warning('Could not note the file', error)
  }
}
