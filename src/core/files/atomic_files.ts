import { randomUUID } from 'node:crypto'
import { closeSync, createReadStream, fsyncSync, openSync } from 'node:fs'
import { type FileHandle, open, readdir, rename, rm, stat, writeFile } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { hardLink } from './hard_link.ts'

/** What is too large for the memory is written piece by piece, by others under the name that the draft has. */
type Content = string | Uint8Array | ((file: FileHandle, draft: string) => Promise<unknown>)

interface Options {
  readonly mode?: number
  /** Takes a name in the same folder when the draft is finished; left out, it replaces what stands under `path`. */
  readonly takeName?: () => Promise<string>
}

/** At the end of a file's name: nobody has finished it. */
export const draftSuffix = '.diary-part'

/**
 * Replaces a file as a whole: whoever reads it, even after a power cut, finds the old content or the new one.
 * Answers the file's path.
 */
export async function writeAtomically(
  path: string,
  data: Content,
  { mode, takeName = async () => path }: Options = {},
): Promise<string> {
  // Cut short, because the longest name that a disk allows has no room for more.
  const draft = join(dirname(path), `${basename(path).slice(0, 50)}.${randomUUID()}${draftSuffix}`)
  try {
    const file = await open(draft, 'wx', mode)
    try {
      await (typeof data === 'function' ? data(file, draft) : file.writeFile(data))
    } finally {
      await file.close()
    }
    // What was written may lie in another file by now, which took the draft's name.
    const written = await open(draft, 'r+')
    await written.sync().finally(() => written.close())
    const target = await takeName()
    await rename(draft, target)
    await fsyncFolder(dirname(path))
    return target
  } catch (error) {
    await rm(draft, { force: true })
    throw error
  }
}

export function copyAtomically(source: string, target: string, options?: Options): Promise<string> {
  return writeAtomically(target, (file) => copyTo(file, source), options)
}

/**
 * The same for a file that nobody writes to any more: it gets a second name, and an hour of film takes its room on the
 * disk once. Where the disk has no second names it is copied.
 */
export function linkAtomically(source: string, target: string, options?: Options): Promise<string> {
  const share = async (file: FileHandle, draft: string) => {
    const name = `${draft}.name`
    try {
      hardLink(source, name)
    } catch {
      return copyTo(file, source)
    }
    await rename(name, draft)
  }
  return writeAtomically(target, share, options)
}

export function copyTo(file: FileHandle, source: string): Promise<void> {
  return writeFile(file, createReadStream(source, { highWaterMark: 1 << 20 }))
}

/** Takes away the drafts of a core that was killed while it wrote: those that were there before this one. */
export async function removeDrafts(folder: string, { recursive = false } = {}): Promise<void> {
  // Without the types Node.js asks the disk for each of fifty thousand photos whether it is a folder, and all else waits.
  for (const { name, parentPath } of await readdir(folder, { recursive, withFileTypes: true })) {
    if (!name.includes(draftSuffix)) continue
    const draft = join(parentPath, name)
    const found = await stat(draft).catch(() => undefined)
    // The files have the machine's own time, whatever the diary's clock says.
    if (found && found.mtimeMs < performance.timeOrigin) await rm(draft, { force: true })
  }
}

/** The new name is on the disk only when the folder is. */
export async function fsyncFolder(path: string): Promise<void> {
  try {
    const folder = await open(path)
    await folder.sync().finally(() => folder.close())
  } catch (error) {
    throwIfBroken(error)
  }
}

/** The same for what may not wait. */
export function fsyncFolderSync(path: string): void {
  try {
    const folder = openSync(path, 'r')
    try {
      fsyncSync(folder)
    } finally {
      closeSync(folder)
    }
  } catch (error) {
    throwIfBroken(error)
  }
}

/** Windows and some network drives don't do this for folders; only a broken disk is news. */
function throwIfBroken(error: unknown): void {
  if ((error as NodeJS.ErrnoException).code === 'EIO') throw error
}
