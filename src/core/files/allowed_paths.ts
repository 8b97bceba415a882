import type { BigIntStats } from 'node:fs'
import { lstat, realpath, stat } from 'node:fs/promises'
import { basename, dirname, isAbsolute, join, normalize, relative, sep } from 'node:path'

export class PathRefused extends Error {
  override readonly name = 'PathRefused'

  constructor() {
    // The path itself may come from anywhere, and errors end in the log.
    super('This path lies outside the diary')
  }
}

/**
 * Stands between the disk and every path that came from a database row, an archive, a peer or the page:
 * it lets through what lies in the diary's own folders. What the person has picked lies there too, among the
 * temporary files.
 *
 * The open database is for SQLite alone: whoever wants it takes a copy by `AppDb.backupTo`. As soon as this process
 * closes any other handle on it, the system drops SQLite's locks, and another program may throw away its log.
 */
export class AllowedPaths {
  readonly #roots: readonly string[]
  readonly #database: string

  constructor(roots: readonly string[], database: string) {
    this.#roots = roots
    this.#database = database
  }

  /** The real path, all links followed; the file itself need not exist yet. */
  async resolve(path: string): Promise<string> {
    if (!isAbsolute(path) || path.includes('\0')) throw new PathRefused()
    const real = await realPath(normalize(path))
    for (const root of this.#roots) {
      if (isWithin(await realPath(root), real) && !(await this.#isDatabase(real))) return real
    }
    throw new PathRefused()
  }

  /** Whether a file is the open database, also under a second name. */
  async #isDatabase(real: string): Promise<boolean> {
    const found = await stat(real, { bigint: true }).catch(() => undefined)
    const isNamedSo = basename(real).toLowerCase().startsWith(basename(this.#database).toLowerCase())
    // There can be fifty thousand photos, and hardly one of them has another name.
    if (found?.nlink === 1n && !isNamedSo) return false
    const database = await realPath(this.#database)
    const files = ['', '-wal', '-shm', '-journal'].map((ending) => database + ending)
    if (files.includes(real)) return true
    const live = await Promise.all(files.map(identityOf))
    return found !== undefined && live.includes(identity(found))
  }
}

/** Follows the links of the part that exists. */
async function realPath(path: string): Promise<string> {
  try {
    return await realpath(path)
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT') throw error
  }
  // A link whose target is missing: writing to it would create the file wherever it points.
  if (await isLink(path)) throw new PathRefused()
  return join(await realPath(dirname(path)), basename(path))
}

async function isLink(path: string): Promise<boolean> {
  return lstat(path).then(
    (found) => found.isSymbolicLink(),
    () => false,
  )
}

const identity = ({ dev, ino }: BigIntStats) => `${dev}:${ino}`

async function identityOf(path: string): Promise<string | undefined> {
  return stat(path, { bigint: true }).then(identity, () => undefined)
}

export function isWithin(folder: string, path: string): boolean {
  const way = relative(folder, path)
  return way !== '..' && !way.startsWith(`..${sep}`) && !isAbsolute(way)
}
