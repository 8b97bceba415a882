import { randomBytes } from 'node:crypto'
import { existsSync, rmSync, statfsSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

/** Enough to open the diary, and to delete from it. */
const bytes = 1 << 20

/**
 * Room that is kept for the day on which the disk is full: SQLite needs some even to read, and whoever can't open the diary
 * can't make room in it.
 */
export class ReservedSpace {
  readonly #path: string

  constructor(path: string) {
    this.#path = path
  }

  /** Answers whether there was room for it. */
  keep(): boolean {
    if (existsSync(this.#path)) return true
    try {
      const { bavail, bsize } = statfsSync(dirname(this.#path))
      // What little there is the diary needs itself.
      if (bavail * bsize < 10 * bytes) return false
      // Some disks store nothing for what is all the same.
      writeFileSync(this.#path, randomBytes(bytes), { mode: 0o600 })
      return true
    } catch {
      rmSync(this.#path, { force: true })
      return false
    }
  }

  /** Answers whether there was any. */
  giveUp(): boolean {
    const isThere = existsSync(this.#path)
    rmSync(this.#path, { force: true })
    return isThere
  }
}
