import { randomBytes } from 'node:crypto'
import { existsSync, rmSync, statfsSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

/** Size in bytes of the file that reserves disk space. This much is enough to open the diary and to delete entries. */
const bytes = 1 << 20

/**
 * A file that reserves disk space. It is deleted when the disk is full, because SQLite needs free space even to read, and a
 * user who can't open the diary can't delete anything from it.
 */
export class ReservedDiskSpace {
  readonly #path: string

  constructor(path: string) {
    this.#path = path
  }

  /** Creates the file that reserves disk space, if enough is free. Returns whether the file exists. */
  reserve(): boolean {
    if (existsSync(this.#path)) return true
    try {
      const { bavail, bsize } = statfsSync(dirname(this.#path))
      // Don't reserve the last free disk space: the database itself needs it.
      if (bavail * bsize < 10 * bytes) return false
      // The file has random bytes, because some file systems store repeated bytes without using space.
      writeFileSync(this.#path, randomBytes(bytes), { mode: 0o600 })
      return true
    } catch {
      rmSync(this.#path, { force: true })
      return false
    }
  }

  /** Deletes the file that reserves disk space. Returns whether the file existed. */
  release(): boolean {
    const existed = existsSync(this.#path)
    rmSync(this.#path, { force: true })
    return existed
  }
}
