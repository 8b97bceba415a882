import { statSync } from 'node:fs'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'

/**
 * Sizes of those of the files that are there. Fifty thousand questions one by one take the disk's threads many seconds;
 * asked directly they take a fraction of one.
 */
export async function sizesOf(paths: Iterable<string>): Promise<ReadonlyMap<string, number>> {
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
    // Other devices bring names that no disk takes. Such a file can't be there.
    const { code = '' } = error as NodeJS.ErrnoException
    if (['ENAMETOOLONG', 'ERR_INVALID_ARG_VALUE'].includes(code)) return undefined
    throw error
  }
}
