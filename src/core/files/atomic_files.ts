import { randomUUID } from 'node:crypto'
import { closeSync, createReadStream, fsyncSync, openSync } from 'node:fs'
import { type FileHandle, open, readdir, rename, rm, stat, writeFile } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { hardLinkOrThrow } from './hard_link_or_throw.ts'

/**
 * The new content of a file, or a function that writes it in pieces. The function gets the open temporary file and its path.
 */
type Content = string | Uint8Array | ((file: FileHandle, draft: string) => Promise<unknown>)

interface Options {
  readonly mode?: number
  /**
   * Returns the path that the finished file gets, in the same folder. It is called when the content is complete. By default the
   * file at `path` is replaced.
   */
  readonly chooseName?: () => Promise<string>
}

/** Part of the name of temporary files that aren't complete yet. */
export const draftSuffix = '.diary-part'

/**
 * Replaces a file atomically: it is written under a temporary name, flushed and renamed. Even after a power cut, the file has
 * either the old or the new content. Returns its path.
 */
export async function writeAtomically(
  path: string,
  data: Content,
  { mode, chooseName = async () => path }: Options = {},
): Promise<string> {
  // The temporary name contains only the start of the file name, because a long name plus the suffix could exceed the limit of
  // the file system.
  const draft = join(dirname(path), `${basename(path).slice(0, 50)}.${randomUUID()}${draftSuffix}`)
  try {
    const file = await open(draft, 'wx', mode)
    try {
      await (typeof data === 'function' ? data(file, draft) : file.writeFile(data))
    } finally {
      await file.close()
    }
    // Opens the temporary file again before fsync: `data` may have replaced it by another file with the same name.
    const reopened = await open(draft, 'r+')
    await reopened.sync().finally(() => reopened.close())
    const target = await chooseName()
    await rename(draft, target)
    await fsyncFolder(dirname(path))
    return target
  } catch (error) {
    await rm(draft, { force: true })
    throw error
  }
}

export function copyAtomically(source: string, target: string, options?: Options): Promise<string> {
  return writeAtomically(target, (file) => copyToOpenFile(file, source), options)
}

/**
 * Like `copyAtomically`, for a file that never changes any more. Creates a hard link, so that a large video needs its space only
 * once. Copies the file where hard links aren't supported.
 */
export function linkAtomically(source: string, target: string, options?: Options): Promise<string> {
  const linkOrCopy = async (file: FileHandle, draft: string) => {
    const name = `${draft}.name`
    try {
      hardLinkOrThrow(source, name)
    } catch {
      return copyToOpenFile(file, source)
    }
    await rename(name, draft)
  }
  return writeAtomically(target, linkOrCopy, options)
}

export function copyToOpenFile(file: FileHandle, source: string): Promise<void> {
  return writeFile(file, createReadStream(source, { highWaterMark: 1 << 20 }))
}

/**
 * Deletes temporary files that a killed process has left. Files that were changed after the start of this process stay, because
 * they may still be in use.
 */
export async function removeDrafts(folder: string, { recursive = false } = {}): Promise<void> {
  // With `withFileTypes`, reading the folder is fast. Without it, Node.js calls stat for each of up to 50,000 photos.
  for (const { name, parentPath } of await readdir(folder, { recursive, withFileTypes: true })) {
    if (!name.includes(draftSuffix)) continue
    const draft = join(parentPath, name)
    const found = await stat(draft).catch(() => undefined)
    // Compares with the computer's clock, from which file times come. The app's own clock can differ from it.
    if (found && found.mtimeMs < performance.timeOrigin) await rm(draft, { force: true })
  }
}

/** Flushes a folder to the disk. A new or renamed file survives a power cut only after this. */
export async function fsyncFolder(path: string): Promise<void> {
  try {
    const folder = await open(path)
    await folder.sync().finally(() => folder.close())
  } catch (error) {
    throwIfDiskError(error)
  }
}

/** Flushes a folder to the disk like `fsyncFolder`, but synchronously. */
export function fsyncFolderSync(path: string): void {
  try {
    const folder = openSync(path, 'r')
    try {
      fsyncSync(folder)
    } finally {
      closeSync(folder)
    }
  } catch (error) {
    throwIfDiskError(error)
  }
}

/**
 * Throws only if the disk is damaged. Other errors are ignored, because Windows and some network drives can't flush folders.
 */
function throwIfDiskError(error: unknown): void {
  if ((error as NodeJS.ErrnoException).code === 'EIO') throw error
}
