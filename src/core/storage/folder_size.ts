import type { Dirent } from 'node:fs'
import { readdir } from 'node:fs/promises'
import { join } from 'node:path'
import { readFileSizes } from '#core/files/read_file_sizes.ts'

/** Returns the size of a file, or of all files in a folder. What can't be read counts as 0. */
export async function folderSize(folder: string): Promise<number> {
  const found: Dirent[] = await readdir(folder, { recursive: true, withFileTypes: true }).catch(() => [])
  const files = found.filter((entry) => entry.isFile()).map(({ parentPath, name }) => join(parentPath, name))
  let total = 0
  for (const size of (await readFileSizes([folder, ...files])).values()) total += size
  return total
}
