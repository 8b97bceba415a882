import { randomUUID } from 'node:crypto'
import { createReadStream } from 'node:fs'
import { type FileHandle, open, rename, rm, writeFile } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'

/** What is too large for the memory is written piece by piece, by others under the name that the draft has. */
type Content = string | Uint8Array | ((file: FileHandle, draft: string) => Promise<unknown>)

/** Replaces a file as a whole: whoever reads it, even after a power cut, finds the old content or the new one. */
export async function writeWhole(path: string, data: Content, { mode }: { mode?: number } = {}) {
  // Cut short, because the longest name that a disk allows has no room for more.
  const draft = join(dirname(path), `${basename(path).slice(0, 50)}.${randomUUID()}.part`)
  const file = await open(draft, 'wx', mode)
  try {
    try {
      await (typeof data === 'function' ? data(file, draft) : file.writeFile(data))
      await file.sync()
    } finally {
      await file.close()
    }
    await rename(draft, path)
  } catch (error) {
    await rm(draft, { force: true })
    throw error
  }
  await syncFolder(dirname(path))
}

export function copyWhole(source: string, target: string): Promise<void> {
  return writeWhole(target, (file) => writeFile(file, createReadStream(source, { highWaterMark: 1 << 20 })))
}

/** The new name is on the disk only when the folder is. */
async function syncFolder(path: string): Promise<void> {
  try {
    const folder = await open(path)
    await folder.sync().finally(() => folder.close())
  } catch (error) {
    // Windows and some network drives don't do this for folders; only a broken disk is news.
    if ((error as NodeJS.ErrnoException).code === 'EIO') throw error
  }
}
