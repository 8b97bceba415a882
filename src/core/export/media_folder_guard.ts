import { existsSync } from 'node:fs'
import { lstat } from 'node:fs/promises'
import { basename, dirname, join, normalize, sep } from 'node:path'
import { DiaryMood } from '#common/records/moods/mood_emoji_or_image.ts'
import type { ThisDevice } from '#core/device/this_device.ts'
import { type AllowedPaths, PathRefused } from '#core/files/allowed_paths.ts'

/**
 * Finds the files that an export may contain: media of the diary and its mood pictures. A row of the database may name any file
 * of this computer, because it may come from another device or an old import.
 */
export class MediaFolderGuard {
  readonly #thisDevice: ThisDevice
  readonly #allowed: AllowedPaths

  constructor(thisDevice: ThisDevice, allowed: AllowedPaths) {
    this.#thisDevice = thisDevice
    this.#allowed = allowed
  }

  has = (path: string): boolean =>
    this.#isInMediaFolder(this.#resolve(path)) && existsSync(this.#resolve(path))

  async find(path: string): Promise<string> {
    const file = this.#resolve(path)
    if (!this.#isInMediaFolder(file)) throw new PathRefused()
    // Nearly all are regular files without further hard links, and need no slower check. There may be 50,000.
    const found = await lstat(file)
    if (found.isFile() && found.nlink === 1 && dirname(file) === this.#thisDevice.imageFolder) return file
    const real = await this.#allowed.resolve(file)
    const root = await this.#allowed.resolve(this.#thisDevice.dataRoot)
    if (!this.#isInMediaFolder(real, root)) throw new PathRefused()
    return real
  }

  #resolve(path: string): string {
    const { imageFolder } = this.#thisDevice
    if (DiaryMood.isAssetsEmoji(path)) return join(imageFolder, 'mood_images', basename(path))
    return normalize(this.#thisDevice.formatImagePath(path))
  }

  #isInMediaFolder = (file: string, root = this.#thisDevice.dataRoot) =>
    ['image', 'homeBackground'].some((folder) => file.startsWith(join(root, folder) + sep))
}
