import { open } from 'node:fs/promises'
import { join, parse } from 'node:path'
import { copyAtomically } from './atomic_files.ts'
import { safeFileName } from './safe_file_name.ts'

/** Copies a file into a folder and returns the path of the copy. If its name is taken, a number is added. */
export function copyIntoFolder(
  folder: string,
  name: string,
  source: string,
  copy = copyAtomically,
): Promise<string> {
  const safeName = safeFileName(name)
  return copy(source, join(folder, safeName), { chooseName: () => reserveFreeName(folder, safeName) })
}

/** Reserves a free file name by creating an empty file, so that no file of the user is ever overwritten. */
async function reserveFreeName(folder: string, name: string): Promise<string> {
  const { name: stem, ext } = parse(name)
  for (let n = 1; ; n++) {
    const path = join(folder, n === 1 ? name : `${stem} (${n})${ext}`)
    try {
      await (await open(path, 'wx')).close()
      return path
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error
    }
  }
}
