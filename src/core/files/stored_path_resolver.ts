import { existsSync } from 'node:fs'
import type { ThisDevice } from '#core/device/this_device.ts'
import type { AllowedPaths } from './allowed_paths.ts'

/**
 * Finds the file for a path that is stored in a database row. Rows from other devices can contain any path, so only files in
 * the diary's own folders are found.
 */
export class StoredPathResolver {
  readonly #thisDevice: ThisDevice
  readonly #allowed: AllowedPaths

  constructor(thisDevice: ThisDevice, allowed: AllowedPaths) {
    this.#thisDevice = thisDevice
    this.#allowed = allowed
  }

  /** Returns the full path of the file, which needn't exist. Throws `PathRefused` if the path isn't allowed. */
  resolve(path: string): Promise<string> {
    return this.#allowed.resolve(this.#thisDevice.formatImagePath(path))
  }

  /** Returns undefined if the file isn't on this device, or if the path is invalid. */
  async find(path: string): Promise<string | undefined> {
    const file = await this.resolve(path).catch(() => undefined)
    return file && existsSync(file) ? file : undefined
  }
}
