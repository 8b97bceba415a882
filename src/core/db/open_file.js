import Database from 'better-sqlite3'

/** @import { SqlValue } from './connection.ts' */

/**
 * Opens the database for writing. Every thread that writes must open it by this function. If the disk is full, WAL mode can't
 * create its shared memory file. Then the file is opened with an exclusive lock, so that the diary can still be read.
 * @param {string} path
 * @param {number} busyTimeout In milliseconds.
 */
export function openFile(path, busyTimeout) {
  try {
    return open(path, busyTimeout, 'NORMAL')
  } catch (error) {
    if (/** @type {{ code?: unknown }} */ (error).code !== 'SQLITE_IOERR_SHMSIZE') throw error
    return open(path, busyTimeout, 'EXCLUSIVE')
  }
}

/** @type {(path: string, patience: number, lock: 'NORMAL' | 'EXCLUSIVE') => Database.Database} */
function open(path, busyTimeout, lock) {
  const file = new Database(path, { timeout: busyTimeout })
  try {
    file.pragma(`locking_mode = ${lock}`)
    file.pragma('journal_mode = WAL')
    // Large sorts would otherwise need temporary files, for which a full disk has no space.
    file.pragma('temp_store = MEMORY')
    // A committed save survives a power cut. It costs one fsync.
    file.pragma('synchronous = FULL')
    // Deleted text is overwritten, so that nobody can find it in this file or in its copies on other devices.
    file.pragma('secure_delete = ON')
    // Foreign keys aren't enforced, because rows arrive in any order: media before their comment, comments from another device
    // before their entry.
    file.pragma('foreign_keys = OFF')
    return file
  } catch (error) {
    file.close()
    throw error
  }
}

/**
 * Converts a value for an SQL statement. SQLite would get a plain number as a float: a text column would store "7.0", and a
 * division would not round.
 * @param {SqlValue} value
 */
export function toSqlValue(value) {
  if (typeof value === 'boolean') return value ? 1n : 0n
  return Number.isSafeInteger(value) ? BigInt(/** @type {number} */ (value)) : value
}
