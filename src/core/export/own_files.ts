import { existsSync } from 'node:fs'
import { lstat } from 'node:fs/promises'
import { basename, dirname, join, normalize, sep } from 'node:path'
import { DiaryMood } from '#common/records/entries/diary_mood.ts'
import type { AppHelper } from '#core/device/app_helper.ts'
import { type AllowedPaths, PathRefused } from '#core/files/allowed_paths.ts'

/**
 * Finds the files that may leave in an export: media of the diary, and its mood pictures. A row may name any file of this
 * machine, since it can come from another device, or from an import of long ago.
 */
export class OwnFiles {
  readonly #appHelper: AppHelper
  readonly #allowed: AllowedPaths

  constructor(appHelper: AppHelper, allowed: AllowedPaths) {
    this.#appHelper = appHelper
    this.#allowed = allowed
  }

  has = (path: string): boolean => this.#isOwn(this.#fileOf(path)) && existsSync(this.#fileOf(path))

  async find(path: string): Promise<string> {
    const file = this.#fileOf(path)
    if (!this.#isOwn(file)) throw new PathRefused()
    // Nearly all are plain files with one name, which need no further look. There can be fifty thousand.
    const found = await lstat(file)
    if (found.isFile() && found.nlink === 1 && dirname(file) === this.#appHelper.imageFolder) return file
    const real = await this.#allowed.resolve(file)
    const root = await this.#allowed.resolve(this.#appHelper.dataRoot)
    if (!this.#isOwn(real, root)) throw new PathRefused()
    return real
  }

  #fileOf(path: string): string {
    const { imageFolder } = this.#appHelper
    if (DiaryMood.isAssetsEmoji(path)) return join(imageFolder, 'mood_images', basename(path))
    return normalize(this.#appHelper.formatImagePath(path))
  }

  #isOwn = (file: string, root = this.#appHelper.dataRoot) =>
    ['image', 'homeBackground'].some((folder) => file.startsWith(join(root, folder) + sep))
}
