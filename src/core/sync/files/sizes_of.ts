import { statSync } from 'node:fs'
import { inPieces } from '#core/jobs/in_pieces.ts'

export interface FileFacts {
  readonly size: number
  readonly createTime: number
}

/**
 * Sizes of those of the files that are there. Fifty thousand questions one by one take the disk's threads many seconds;
 * asked directly they take a fraction of one.
 */
export async function sizesOf(paths: Iterable<string>): Promise<ReadonlyMap<string, FileFacts>> {
  const found = new Map<string, FileFacts>()
  await inPieces(paths, (path) => {
    const stats = statSync(path, { throwIfNoEntry: false })
    if (stats?.isFile()) found.set(path, { size: stats.size, createTime: Math.trunc(stats.ctimeMs) })
  })
  return found
}
