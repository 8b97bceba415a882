import { existsSync } from 'node:fs'
import { lstat } from 'node:fs/promises'
import { basename, dirname, join, normalize, sep } from 'node:path'
import { DiaryMood } from '#common/records/moods/recognize_and_name_mood.ts'
import { type AllowedPaths, PathRefused } from '#core/files/allowed_paths.ts'
import type { DataFolders } from '#core/files/data_folders.ts'

/**
 * Finds the files that an export may contain: media of the diary and its mood pictures. A row of the database may name any file
 * of this computer, because it may come from another device or an old import.
 */
export class AllowedMediaResolver {
  readonly #folders: DataFolders
  readonly #allowed: AllowedPaths

  constructor(folders: DataFolders, allowed: AllowedPaths) {
    this.#folders = folders
    this.#allowed = allowed
  }

  has = (path: string): boolean =>
    this.#isInMediaFolder(this.#resolve(path)) && existsSync(this.#resolve(path))

  async find(path: string): Promise<string> {
    const file = this.#resolve(path)
    if (!this.#isInMediaFolder(file)) throw new PathRefused()
    // Fast path, since there may be 50,000 photos: a regular file without further hard links needs no slower check.
    const found = await lstat(file)
    if (found.isFile() && found.nlink === 1 && dirname(file) === this.#folders.imageFolder) return file
    const real = await this.#allowed.resolve(file)
    const root = await this.#allowed.resolve(this.#folders.dataRoot)
    if (!this.#isInMediaFolder(real, root)) throw new PathRefused()
    return real
  }

  #resolve(path: string): string {
    const { imageFolder } = this.#folders
    if (DiaryMood.isAssetsEmoji(path)) return join(imageFolder, 'mood_images', basename(path))
    return normalize(this.#folders.formatImagePath(path))
  }

  #isInMediaFolder = (file: string, root = this.#folders.dataRoot) =>
    ['image', 'homeBackground'].some((folder) => file.startsWith(join(root, folder) + sep))
}
