import { mkdirSync, rmSync } from 'node:fs'
import { dirname, join } from 'node:path'
import Database from 'better-sqlite3'
import { isCorruptionError } from '#core/db/connection.ts'
import { clearAddress, findRunningCore, type RunningCore } from './running_core.ts'

/** Keeps a reference to each open lock. Node.js closes a database that is garbage-collected, which would release the lock. */
const openLocks = new Set<Database.Database>()

/**
 * Locks the diary for this process. If another process has the diary open, returns the address at which that one serves it. The
 * other process may be starting or ending, so this retries for up to `timeout` ms, and then throws.
 */
export async function acquireDiary(home: string, timeout = 10_000): Promise<RunningCore | undefined> {
  const start = performance.now()
  while (!lockDataFolder(home)) {
    const open = findRunningCore(home)
    if (open && (await isResponding(open.address))) return open
    if (performance.now() - start > timeout) {
      throw new Error('It is running already and does not answer. End that program first.')
    }
  }
  return undefined
}

/**
 * Whether a program responds at the diary's address. The request contains no key, because the port may belong to another
 * program by now.
 */
async function isResponding(address: string): Promise<boolean> {
  return fetch(new URL('/', address), { signal: AbortSignal.timeout(2000) }).then(
    ({ ok }) => ok,
    () => false,
  )
}

/**
 * Prevents two processes from opening the same diary. The lock is an exclusive SQLite lock, which the operating system releases
 * when a process is killed. So there are no stale lock files.
 */
export function lockDataFolder(home: string): { release(): void } | undefined {
  const file = join(home, 'support', 'lock.sqlite')
  mkdirSync(dirname(file), { recursive: true, mode: 0o700 })
  const lock = new Database(file, { timeout: 1000 })
  try {
    lock.pragma('locking_mode = EXCLUSIVE')
    // Without a journal file, the lock also works on a full disk. No data is ever written to this database.
    lock.pragma('journal_mode = MEMORY')
    lock.exec('BEGIN EXCLUSIVE')
  } catch (error) {
    lock.close()
    if (error instanceof Database.SqliteError && error.code.startsWith('SQLITE_BUSY')) return undefined
    if (!isCorruptionError(error)) throw error
    // The lock file is damaged. It can be deleted, because it contains no data.
    rmSync(file)
    return lockDataFolder(home)
  }
  openLocks.add(lock)
  clearAddress(home)
  return {
    release() {
      openLocks.delete(lock)
      lock.close()
    },
  }
}

/**
 * Must be called when all data is saved. Releases the lock before the process has ended: it can hang until a network drive
 * responds, and the diary must not stay locked for so long.
 */
export function releaseDiary(): void {
  for (const lock of openLocks) lock.close()
  openLocks.clear()
}
