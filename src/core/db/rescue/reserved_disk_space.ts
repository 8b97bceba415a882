import { randomBytes } from 'node:crypto'
import { existsSync, rmSync, statfsSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

/** Size in bytes. It is enough to open the diary and to delete entries. */
const bytes = 1 << 20

/**
 * A file that reserves space for the day when the disk is full. SQLite needs free space even to read, and a user who can't open
 * the diary can't delete anything from it.
 */
export class ReservedDiskSpace {
  readonly #path: string

  constructor(path: string) {
    this.#path = path
  }

  /** Creates the file if there is enough free space. Returns whether it exists. */
  reserve(): boolean {
    if (existsSync(this.#path)) return true
    try {
      const { bavail, bsize } = statfsSync(dirname(this.#path))
      // Don't reserve the last free space: the database itself needs it.
      if (bavail * bsize < 10 * bytes) return false
      // Random bytes, because some file systems store repeated bytes without using space.
      writeFileSync(this.#path, randomBytes(bytes), { mode: 0o600 })
      return true
    } catch {
      rmSync(this.#path, { force: true })
      return false
    }
  }

  /** Deletes the file. Returns whether it existed. */
  release(): boolean {
    const existed = existsSync(this.#path)
    rmSync(this.#path, { force: true })
    return existed
  }
}
