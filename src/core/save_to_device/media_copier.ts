/*
 * Copies media files to a target folder and sorts the requested paths into saved files, web links
 * and missing files. `saveToAlbum` prepares the album folder and then hands over to `saveMedia`,
 * which copies one file after another.
 */
import { mkdir } from 'node:fs/promises'
import { basename } from 'node:path'
import { isWebLink } from '#common/files/is_web_link.ts'
import { removeDrafts } from '#core/files/atomic_files.ts'
import { copyIntoFolder } from '#core/files/copy_into_folder.ts'
import type { StoredPathResolver } from '#core/files/stored_path_resolver.ts'
import type { MediaToSave, SaveResult } from './files_api.ts'

/** Exports media of the diary into the device's album or a folder that the user has chosen. */
export class MediaCopier {
  readonly #album: string
  readonly #files: StoredPathResolver

  constructor(album: string, files: StoredPathResolver) {
    this.#album = album
    this.#files = files
  }

  async saveToAlbum(paths: readonly string[]): Promise<SaveResult> {
    await mkdir(this.#album, { recursive: true })
    // An empty name makes `saveMedia` use the base name of the file found, such as `a.jpg` for
    // `x/a.jpg`.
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
      // Web links are only reported back, and never looked up as stored paths.
      if (isWebLink(path)) {
        webLinks.push(path)
        continue
      }
      const source = await this.#files.find(path)
      // Only a path that isn't found counts as missing. An error while copying rejects the whole
      // call.
      if (source) saved.push(await copyIntoFolder(folder, name || basename(source), source))
      else missing.push(path)
    }
    return { saved, webLinks, missing }
  }
}
