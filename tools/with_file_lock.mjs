import { mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

const hour = 3_600_000

/**
 * Runs a task while no other process runs one with the same lock file. Otherwise two starts of the diary at the same time would
 * install or build it twice and damage the result.
 *
 * @template Result
 * @param {string} lock
 * @param {() => Result} task
 */
export function withFileLock(lock, task) {
  mkdirSync(dirname(lock), { recursive: true })
  while (!tryLock(lock)) Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 200)
  try {
    return task()
  } finally {
    rmSync(lock, { force: true })
  }
}

/** @param {string} lock */
function tryLock(lock) {
  try {
    writeFileSync(lock, String(process.pid), { flag: 'wx' })
    return true
  } catch {
    if (isAbandoned(lock)) rmSync(lock, { force: true })
    return false
  }
}

/**
 * Whether the process that took the lock has ended without removing it. If a process with its id is running, that may be
 * another one by now. So a lock that is older than an hour is also abandoned: no installation takes that long.
 */
function isAbandoned(/** @type {string} */ lock) {
  try {
    process.kill(Number(readFileSync(lock, 'utf8')), 0)
    return statSync(lock).mtimeMs < Date.now() - hour
  } catch {
    return true
  }
}
