import Database from 'better-sqlite3'

/** @import { SqlValue } from './connection.ts' */

/**
 * Opens the diary's file, as every thread of ours does that writes into it. On a disk without any room it can still be read,
 * by this connection alone: what several have to know of each other would need a file.
 * @param {string} path
 * @param {number} patience How long a statement waits for another writer, in milliseconds.
 */
export function openFile(path, patience) {
  try {
    return open(path, patience, 'NORMAL')
  } catch (error) {
    if (/** @type {{ code?: unknown }} */ (error).code !== 'SQLITE_IOERR_SHMSIZE') throw error
    return open(path, patience, 'EXCLUSIVE')
  }
}

/** @type {(path: string, patience: number, lock: 'NORMAL' | 'EXCLUSIVE') => Database.Database} */
function open(path, patience, lock) {
  const file = new Database(path, { timeout: patience })
  try {
    file.pragma(`locking_mode = ${lock}`)
    file.pragma('journal_mode = WAL')
    // Many long entries are put in order on the disk otherwise, and a full one has no room for that.
    file.pragma('temp_store = MEMORY')
    // A finished save stands after a power cut too, for the price of one flush.
    file.pragma('synchronous = FULL')
    // What a person has deleted stands nowhere in the file any more, nor in its copies on other devices and places.
    file.pragma('secure_delete = ON')
    // Rows come in any order: media before their comment, comments from another device before their entry.
    file.pragma('foreign_keys = OFF')
    return file
  } catch (error) {
    file.close()
    throw error
  }
}

/**
 * What stands for a value in a statement. A plain number would arrive as 7.0, which a text column keeps and a division
 * notices.
 * @param {SqlValue} value
 */
export function toSqlValue(value) {
  if (typeof value === 'boolean') return value ? 1n : 0n
  return Number.isSafeInteger(value) ? BigInt(/** @type {number} */ (value)) : value
}
