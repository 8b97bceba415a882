import { existsSync } from 'node:fs'
import type { AllowedPaths } from './allowed_paths.ts'
import type { DataFolders } from './data_folders.ts'

/**
 * Finds the file for a path that is stored in a database row. Rows from other devices can contain any path, so only files in
 * the diary's own folders are found.
 */
export class StoredPathResolver {
  readonly #folders: DataFolders
  readonly #allowed: AllowedPaths

  constructor(folders: DataFolders, allowed: AllowedPaths) {
    this.#folders = folders
    this.#allowed = allowed
  }

  /** Returns the full path for a stored path. The file needn't exist. Throws `PathRefused` if the path isn't allowed. */
  resolve(path: string): Promise<string> {
    return this.#allowed.resolve(this.#folders.formatImagePath(path))
  }

  /** Returns the full path for a stored path, or undefined if the file isn't on this device or the path is invalid. */
  async find(path: string): Promise<string | undefined> {
    const file = await this.resolve(path).catch(() => undefined)
    return file && existsSync(file) ? file : undefined
  }
}
