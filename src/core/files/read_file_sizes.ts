import { statSync } from 'node:fs'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'

/**
 * Returns the sizes in bytes of those files that exist. Uses synchronous calls: for 50,000 files they take less than a second,
 * and asynchronous ones many seconds.
 */
export async function readFileSizes(paths: Iterable<string>): Promise<ReadonlyMap<string, number>> {
  const found = new Map<string, number>()
  await forEachYielding(paths, (path) => {
    const size = sizeOf(path)
    if (size !== undefined) found.set(path, size)
  })
  return found
}

function sizeOf(path: string): number | undefined {
  try {
    const stats = statSync(path, { throwIfNoEntry: false })
    return stats?.isFile() ? stats.size : undefined
  } catch (error) {
    // Other devices may send file names that are too long or invalid on this disk. A file with such a name can't exist here.
    const { code = '' } = error as NodeJS.ErrnoException
    if (['ENAMETOOLONG', 'ERR_INVALID_ARG_VALUE'].includes(code)) return undefined
    throw error
  }
}
