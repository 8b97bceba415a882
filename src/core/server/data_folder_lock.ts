import { mkdirSync, rmSync } from 'node:fs'
import { dirname, join } from 'node:path'
import Database from 'better-sqlite3'
import { isCorruptionError } from '#core/db/connection.ts'
import { clearAddress, findRunningDiary, type OpenDiary } from './running_diary.ts'

/** Node.js closes a database that nobody refers to, and with it would go the lock. */
const held = new Set<Database.Database>()

/**
 * Takes the diary for this core, or answers where it is open already. Whoever has it may be on the way in or out: that
 * takes a moment, and longer only when it hangs.
 */
export async function acquireDiary(home: string, patience = 10_000): Promise<OpenDiary | undefined> {
  const start = performance.now()
  while (!lockDataFolder(home)) {
    const open = findRunningDiary(home)
    if (open && (await answers(open.address))) return open
    if (performance.now() - start > patience) {
      throw new Error('It is running already and does not answer. End that program first.')
    }
  }
  return undefined
}

/** It is asked without the key, since its port may belong to somebody else by now. */
async function answers(address: string): Promise<boolean> {
  return fetch(new URL('/', address), { signal: AbortSignal.timeout(2000) }).then(
    ({ ok }) => ok,
    () => false,
  )
}

/**
 * Keeps a second core off the same diary. SQLite's exclusive lock belongs to the process, so the system itself
 * takes it back when a core is killed: there is no stale lock file to judge.
 */
export function lockDataFolder(home: string): { release(): void } | undefined {
  const file = join(home, 'support', 'lock.sqlite')
  mkdirSync(dirname(file), { recursive: true, mode: 0o700 })
  const lock = new Database(file, { timeout: 1000 })
  try {
    lock.pragma('locking_mode = EXCLUSIVE')
    // Nothing is ever written into it, so a full disk is no reason to shut the person out.
    lock.pragma('journal_mode = MEMORY')
    lock.exec('BEGIN EXCLUSIVE')
  } catch (error) {
    lock.close()
    if (error instanceof Database.SqliteError && error.code.startsWith('SQLITE_BUSY')) return undefined
    if (!isCorruptionError(error)) throw error
    // Nothing is ever written into it, so that nothing of it can be missed.
    rmSync(file)
    return lockDataFolder(home)
  }
  held.add(lock)
  clearAddress(home)
  return {
    release() {
      held.delete(lock)
      lock.close()
    },
  }
}

/**
 * All is saved. A process whose drive on the network hangs can't end before the drive is back, and must not keep the person
 * from their diary until then.
 */
export function releaseDiary(): void {
  for (const lock of held) lock.close()
  held.clear()
}
