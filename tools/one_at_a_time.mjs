import { mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

const hour = 3_600_000

/**
 * Runs the task while no other process runs one under this lock file: somebody who starts the diary twice must not
 * install or build it twice, one over the other.
 *
 * @template Result
 * @param {string} lock
 * @param {() => Result} task
 */
export function oneAtATime(lock, task) {
  mkdirSync(dirname(lock), { recursive: true })
  while (!take(lock)) Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 200)
  try {
    return task()
  } finally {
    rmSync(lock, { force: true })
  }
}

/** @param {string} lock */
function take(lock) {
  try {
    writeFileSync(lock, String(process.pid), { flag: 'wx' })
    return true
  } catch {
    if (isAbandoned(lock)) rmSync(lock, { force: true })
    return false
  }
}

/** Its owner was killed. Another process may have got the same number since, but nobody installs for an hour. */
function isAbandoned(/** @type {string} */ lock) {
  try {
    process.kill(Number(readFileSync(lock, 'utf8')), 0)
    return statSync(lock).mtimeMs < Date.now() - hour
  } catch {
    return true
  }
}
