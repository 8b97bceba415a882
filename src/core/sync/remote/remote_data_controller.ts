import { basename } from 'node:path'
import type { SyncFile } from '#common/records/sync/remote_file.ts'
import type { SyncConfig } from '#common/records/sync/sync_run_config.ts'
import { aMinute } from '#common/time/durations.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'

/** Options for one operation with a sync location. */
export interface InitOptions {
  /** Signal that is aborted when the operation must stop. */
  readonly signal: AbortSignal
  /** Whether the user is testing the settings of the sync location. Then nothing may be reused from an earlier connection. */
  readonly isTest: boolean
}

/** A sync location, which stores the snapshots and media files of all devices. It reports failures as `SyncError`. */
export interface ISyncRemoteDataController {
  /**
   * Password of the snapshots at this sync location, if they don't have the usual one that all devices know. Snapshots without
   * it are rejected.
   */
  readonly password?: string | undefined
  /** Connects to the sync location and creates missing folders there. Must be called before all other methods. */
  init(config: SyncConfig, options: InitOptions): Promise<void>
  /** Returns the files of a folder at the sync location. Some types of location also return the files in its subfolders. */
  getFiles(dir: string): Promise<readonly SyncFile[]>
  /** Uploads a file to the sync location. Where the location supports it, the file gets its name only when it is complete. */
  uploadFile(localPath: string, remoteDir: string): Promise<void>
  /** Downloads a file into the temporary file `draft`. The caller has created `draft` and checks its content afterwards. */
  downloadFile(file: SyncFile, draft: string): Promise<void>
  /** Deletes a file at the sync location. Cloud drives report an error if it doesn't exist. */
  deleteFile(file: SyncFile): Promise<void>
}

/**
 * Returns the name of a media file in the form in which it is compared with the names at a sync location. Some systems store é
 * as one character, others as an e with a combining accent.
 */
export const remoteNameOf = (path: string): string => basename(path).normalize()

/** Time in ms for which the list of files at a sync location is cached. It can contain 50,000 files. */
const listingLifetime = aMinute

/**
 * Gives one sync operation access to a sync location. Caches the lists of its files for a short time, even if listing has
 * failed.
 */
export class CachedRemoteDataController {
  readonly controller: ISyncRemoteDataController
  readonly #listings = new Map<string, { files: Promise<readonly SyncFile[]>; until: number }>()

  constructor(controller: ISyncRemoteDataController) {
    this.controller = controller
  }

  getFiles(dir: string): Promise<readonly SyncFile[]> {
    const cached = this.#listings.get(dir)
    if (cached && performance.now() < cached.until) return cached.files
    const listing = { files: this.#list(dir), until: Number.POSITIVE_INFINITY }
    this.#listings.set(dir, listing)
    const startLifetime = () => {
      listing.until = performance.now() + listingLifetime
    }
    listing.files.then(startLifetime, startLifetime)
    return listing.files
  }

  async #list(dir: string): Promise<readonly SyncFile[]> {
    const files: SyncFile[] = []
    await forEachYielding(await this.controller.getFiles(dir), (file) => {
      const name = file.name.normalize()
      files.push(name === file.name ? file : { ...file, name })
    })
    return files
  }
}
