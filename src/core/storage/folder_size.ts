import type { Dirent } from 'node:fs'
import { readdir } from 'node:fs/promises'
import { join } from 'node:path'
import { readSizesOnDisk } from '#core/files/read_sizes_on_disk.ts'

/** Returns the size of a file, or of all files in a folder. What can't be read counts as 0. */
export async function folderSize(folder: string): Promise<number> {
  const found: Dirent[] = await readdir(folder, { recursive: true, withFileTypes: true }).catch(() => [])
  const files = found.filter((entry) => entry.isFile()).map(({ parentPath, name }) => join(parentPath, name))
  let total = 0
  for (const size of (await readSizesOnDisk([folder, ...files])).values()) total += size
  return total
}
