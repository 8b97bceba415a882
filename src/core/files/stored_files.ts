import { existsSync } from 'node:fs'
import type { ThisDevice } from '#core/device/this_device.ts'
import type { AllowedPaths } from './allowed_paths.ts'

/**
 * Leads from a path that a row has stored to its file. Rows of other devices may name any file of this machine: only those
 * in the diary's own folders are found.
 */
export class StoredFiles {
  readonly #thisDevice: ThisDevice
  readonly #allowed: AllowedPaths

  constructor(thisDevice: ThisDevice, allowed: AllowedPaths) {
    this.#thisDevice = thisDevice
    this.#allowed = allowed
  }

  /** The file itself need not exist. */
  resolve(path: string): Promise<string> {
    return this.#allowed.resolve(this.#thisDevice.formatImagePath(path))
  }

  /** Nothing where this device doesn't have it, or no disk knows what to do with such a path. */
  async find(path: string): Promise<string | undefined> {
    const file = await this.resolve(path).catch(() => undefined)
    return file && existsSync(file) ? file : undefined
  }
}
