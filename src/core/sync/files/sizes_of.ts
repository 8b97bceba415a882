import { statSync } from 'node:fs'

export interface FileFacts {
  readonly size: number
  readonly createTime: number
}

const atOnce = 500

/**
 * Sizes of those of the files that are there. Fifty thousand questions one by one take the disk's threads many seconds;
 * asked directly they take a fraction of one, in pieces that nobody notices.
 */
export async function sizesOf(paths: readonly string[]): Promise<ReadonlyMap<string, FileFacts>> {
  const found = new Map<string, FileFacts>()
  for (const [index, path] of paths.entries()) {
    if (index % atOnce === atOnce - 1) await new Promise(setImmediate)
    const stats = statSync(path, { throwIfNoEntry: false })
    if (stats?.isFile()) found.set(path, { size: stats.size, createTime: Math.trunc(stats.ctimeMs) })
  }
  return found
}
