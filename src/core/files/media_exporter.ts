import { mkdir, open } from 'node:fs/promises'
import { basename, join, parse } from 'node:path'
import { isWebLink } from '#common/files/is_web_link.ts'
import { copyAtomically, removeDrafts } from './atomic_files.ts'
import type { MediaToSave, SaveResult } from './files_api.ts'
import { safeFileName } from './safe_file_name.ts'
import type { StoredPathResolver } from './stored_path_resolver.ts'

/** Exports media of the diary into the device's album or a folder that the user has chosen. */
export class MediaExporter {
  readonly #album: string
  readonly #files: StoredPathResolver

  constructor(album: string, files: StoredPathResolver) {
    this.#album = album
    this.#files = files
  }

  async saveToAlbum(paths: readonly string[]): Promise<SaveResult> {
    await mkdir(this.#album, { recursive: true })
    return this.saveMedia(
      this.#album,
      paths.map((path) => ({ path, name: '' })),
    )
  }

  async saveMedia(folder: string, media: readonly MediaToSave[]): Promise<SaveResult> {
    await removeDrafts(folder)
    const saved: string[] = []
    const webLinks: string[] = []
    const missing: string[] = []
    for (const { path, name } of media) {
      if (isWebLink(path)) {
        webLinks.push(path)
        continue
      }
      const source = await this.#files.find(path)
      if (source) saved.push(await copyIntoFolder(folder, name || basename(source), source))
      else missing.push(path)
    }
    return { saved, webLinks, missing }
  }
}

/** Copies a file into a folder. If the name is taken, adds a number. Returns the path of the copy. */
export function copyIntoFolder(
  folder: string,
  name: string,
  source: string,
  copy = copyAtomically,
): Promise<string> {
  const safeName = safeFileName(name)
  return copy(source, join(folder, safeName), { chooseName: () => reserveFreeName(folder, safeName) })
}

/** Reserves a free name by creating an empty file, so that a file of the user is never overwritten. */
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
