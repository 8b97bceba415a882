import type { Dirent } from 'node:fs'
import { readdir } from 'node:fs/promises'
import { join } from 'node:path'
import { sizesOf } from '#core/sync/files/sizes_of.ts'

/** Of a file, or of all files below a folder. What can't be read counts nothing. */
export async function folderSize(folder: string): Promise<number> {
  const found: Dirent[] = await readdir(folder, { recursive: true, withFileTypes: true }).catch(() => [])
  const files = found.filter((entry) => entry.isFile()).map(({ parentPath, name }) => join(parentPath, name))
  let total = 0
  for (const size of (await sizesOf([folder, ...files])).values()) total += size
  return total
}
