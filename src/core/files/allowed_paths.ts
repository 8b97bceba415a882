import type { BigIntStats } from 'node:fs'
import { lstat, realpath, stat } from 'node:fs/promises'
import { basename, dirname, isAbsolute, join, normalize, relative, sep } from 'node:path'

export class PathRefused extends Error {
  override readonly name = 'PathRefused'

  constructor() {
    // The error message doesn't contain the path, because errors are logged and the path may be private.
    super('This path lies outside the diary')
  }
}

/**
 * Checks every path that comes from a database row, an archive, another device or the page. Only paths in the diary's own
 * folders are allowed. Files that the user has picked are there too, in the temporary folder.
 *
 * The open database is never allowed. When this process closes any other handle to that file, the operating system drops
 * SQLite's locks, and another program could delete the WAL. Use `AppDb.backupTo` to get a copy.
 */
export class AllowedPaths {
  readonly #roots: readonly string[]
  readonly #database: string

  constructor(roots: readonly string[], database: string) {
    this.#roots = roots
    this.#database = database
  }

  /**
   * Returns the real path, without symbolic links. The file needn't exist yet. Throws `PathRefused` if the path isn't allowed.
   */
  async resolve(path: string): Promise<string> {
    if (!isAbsolute(path) || path.includes('\0')) throw new PathRefused()
    const real = await realPath(normalize(path))
    for (const root of this.#roots) {
      if (isWithin(await realPath(root), real) && !(await this.#isDatabase(real))) return real
    }
    throw new PathRefused()
  }

  /** Whether the file is the open database, even if a hard link gives it another name. */
  async #isDatabase(real: string): Promise<boolean> {
    const found = await stat(real, { bigint: true }).catch(() => undefined)
    const hasDatabaseName = basename(real).toLowerCase().startsWith(basename(this.#database).toLowerCase())
    // Fast path for photos, of which there can be 50,000: a file without further hard links can't be the database under another
    // name.
    if (found?.nlink === 1n && !hasDatabaseName) return false
    const database = await realPath(this.#database)
    const files = ['', '-wal', '-shm', '-journal'].map((ending) => database + ending)
    if (files.includes(real)) return true
    const databaseIdentities = await Promise.all(files.map(identityOf))
    return found !== undefined && databaseIdentities.includes(identity(found))
  }
}

/** Resolves symbolic links in the part of a path that exists. */
async function realPath(path: string): Promise<string> {
  try {
    return await realpath(path)
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT') throw error
  }
  // A symbolic link to a missing file. Writing to it would create a file outside the allowed folders.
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
  const relativePath = relative(folder, path)
  return relativePath !== '..' && !relativePath.startsWith(`..${sep}`) && !isAbsolute(relativePath)
}
