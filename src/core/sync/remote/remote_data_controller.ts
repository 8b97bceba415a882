import { basename } from 'node:path'
import type { SyncFile } from '#common/records/sync/sync_file.ts'
import type { SyncConfig } from '#common/records/sync/sync_run_config.ts'
import { aMinute } from '#common/time/durations.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'

/** Options for one operation with a sync location. */
export interface InitOptions {
  /** Aborted when the operation must stop. */
  readonly signal: AbortSignal
  /** Whether the user is testing the settings. Then nothing may be reused from an earlier connection. */
  readonly isTest: boolean
}

/** A sync location, which stores the snapshots and media files of all devices. It reports failures as `SyncError`. */
export interface ISyncRemoteDataController {
  /** Password of the snapshots, if they don't have the common one of all devices. */
  readonly password?: string | undefined
  /** Connects and creates missing folders. Must be called before anything else. */
  init(config: SyncConfig, options: InitOptions): Promise<void>
  /** Returns the files of a folder, without its subfolders. */
  getFiles(dir: string): Promise<readonly SyncFile[]>
  /** Uploads a file. Where the location supports it, the file gets its name only when it is complete. */
  uploadFile(localPath: string, remoteDir: string): Promise<void>
  /** Writes the content into the temporary file `draft`. The caller has created it and checks the result. */
  downloadFile(file: SyncFile, draft: string): Promise<void>
  /** Deletes a file. Cloud drives report an error if it doesn't exist. */
  deleteFile(file: SyncFile): Promise<void>
}

/**
 * Returns the file name in the form in which listings are compared. Some systems store é as one character, others as an e with
 * a combining accent.
 */
export const remoteNameOf = (path: string): string => basename(path).normalize()

/** Time in ms for which a listing is cached. It can contain 50,000 files. */
const listingLifetime = aMinute

/** A sync location during one operation. Caches the listings for a short time, even if they have failed. */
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
