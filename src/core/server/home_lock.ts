import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import Database from 'better-sqlite3'

/**
 * Keeps a second core off the same diary. SQLite's exclusive lock belongs to the process, so the system itself
 * takes it back when a core is killed: there is no stale lock file to judge.
 */
export function lockHome(home: string): { release(): void } | undefined {
  const folder = join(home, 'support')
  mkdirSync(folder, { recursive: true, mode: 0o700 })
  const lock = new Database(join(folder, 'lock.sqlite'), { timeout: 1000 })
  try {
    lock.pragma('locking_mode = EXCLUSIVE')
    lock.exec('BEGIN EXCLUSIVE')
  } catch (error) {
    lock.close()
    if (error instanceof Database.SqliteError && error.code.startsWith('SQLITE_BUSY')) return undefined
    throw error
  }
  return { release: () => lock.close() }
}
