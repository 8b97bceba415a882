import { existsSync } from 'node:fs'
import { lstat } from 'node:fs/promises'
import { basename, dirname, join, normalize, sep } from 'node:path'
import { DiaryMood } from '#common/records/entries/diary_mood.ts'
import type { ThisDevice } from '#core/device/this_device.ts'
import { type AllowedPaths, PathRefused } from '#core/files/allowed_paths.ts'

/**
 * Finds the files that may leave in an export: media of the diary, and its mood pictures. A row may name any file of this
 * machine, since it can come from another device, or from an import of long ago.
 */
export class ExportableFiles {
  readonly #thisDevice: ThisDevice
  readonly #allowed: AllowedPaths

  constructor(thisDevice: ThisDevice, allowed: AllowedPaths) {
    this.#thisDevice = thisDevice
    this.#allowed = allowed
  }

  has = (path: string): boolean => this.#isOwn(this.#fileOf(path)) && existsSync(this.#fileOf(path))

  async find(path: string): Promise<string> {
    const file = this.#fileOf(path)
    if (!this.#isOwn(file)) throw new PathRefused()
    // Nearly all are plain files with one name, which need no further look. There can be fifty thousand.
    const found = await lstat(file)
    if (found.isFile() && found.nlink === 1 && dirname(file) === this.#thisDevice.imageFolder) return file
    const real = await this.#allowed.resolve(file)
    const root = await this.#allowed.resolve(this.#thisDevice.dataRoot)
    if (!this.#isOwn(real, root)) throw new PathRefused()
    return real
  }

  #fileOf(path: string): string {
    const { imageFolder } = this.#thisDevice
    if (DiaryMood.isAssetsEmoji(path)) return join(imageFolder, 'mood_images', basename(path))
    return normalize(this.#thisDevice.formatImagePath(path))
  }

  #isOwn = (file: string, root = this.#thisDevice.dataRoot) =>
    ['image', 'homeBackground'].some((folder) => file.startsWith(join(root, folder) + sep))
}
