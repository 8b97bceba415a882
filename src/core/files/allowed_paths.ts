import { lstat, realpath } from 'node:fs/promises'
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
 */
export class AllowedPaths {
  readonly #roots: readonly string[]

  constructor(roots: readonly string[]) {
    this.#roots = roots
  }

  /** The real path, all links followed; the file itself need not exist yet. */
  async resolve(path: string): Promise<string> {
    if (!isAbsolute(path) || path.includes('\0')) throw new PathRefused()
    const real = await realPath(normalize(path))
    for (const root of this.#roots) {
      if (isWithin(await realPath(root), real)) return real
    }
    throw new PathRefused()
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

function isWithin(folder: string, path: string): boolean {
  const way = relative(folder, path)
  return way !== '..' && !way.startsWith(`..${sep}`) && !isAbsolute(way)
}
