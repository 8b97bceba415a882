import { statSync } from 'node:fs'
import { inPieces } from '#core/jobs/in_pieces.ts'

/**
 * Sizes of those of the files that are there. Fifty thousand questions one by one take the disk's threads many seconds;
 * asked directly they take a fraction of one.
 */
export async function sizesOf(paths: Iterable<string>): Promise<ReadonlyMap<string, number>> {
  const found = new Map<string, number>()
  await inPieces(paths, (path) => {
    const stats = statSync(path, { throwIfNoEntry: false })
    if (stats?.isFile()) found.set(path, stats.size)
  })
  return found
}
