import { basename } from 'node:path'
import type { SyncConfig } from '#common/records/sync/sync_config.ts'
import type { SyncFile } from '#common/records/sync/sync_file.ts'
import { aMinute } from '#common/time/durations.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'

/** How one operation of the sync uses a place. */
export interface InitOptions {
  /** Ends what is under way. */
  readonly signal: AbortSignal
  /** The person wants to know whether it works at all: then nothing that was known before counts. */
  readonly isTest: boolean
}

/** A place that keeps the diary's snapshots and media. All of its errors are of the class `SyncError`. */
export interface ISyncRemoteDataController {
  /** That of the snapshots there, where others than the person's devices shall not open them. */
  readonly password?: string | undefined
  /** Comes in, and makes the folders that are missing. It goes before everything else. */
  init(config: SyncConfig, options: InitOptions): Promise<void>
  /** The files of a folder, without its folders. */
  getFiles(dir: string): Promise<readonly SyncFile[]>
  /** The file appears there under its own name when it is whole. */
  uploadFile(localPath: string, remoteDir: string): Promise<void>
  /** Writes the file's content into `draft`, which the caller has made for it and looks over. */
  downloadFile(file: SyncFile, draft: string): Promise<void>
  /** A file that is gone already is as good. */
  deleteFile(file: SyncFile): Promise<void>
}

/** The name by which a place knows a file. Some write an é as one sign, others as an e with an accent. */
export const nameAtPlace = (path: string): string => basename(path).normalize()

/** What a place said a moment ago needs not be asked again: a listing can have fifty thousand files. */
const freshFor = aMinute

/** A place during one operation. It remembers the folders, and what went wrong with them, for a short while. */
export class CachedRemoteDataController {
  readonly remote: ISyncRemoteDataController
  readonly #listings = new Map<string, { files: Promise<readonly SyncFile[]>; until: number }>()

  constructor(remote: ISyncRemoteDataController) {
    this.remote = remote
  }

  getFiles(dir: string): Promise<readonly SyncFile[]> {
    const known = this.#listings.get(dir)
    if (known && performance.now() < known.until) return known.files
    const listing = { files: this.#list(dir), until: Number.POSITIVE_INFINITY }
    this.#listings.set(dir, listing)
    const note = () => {
      listing.until = performance.now() + freshFor
    }
    listing.files.then(note, note)
    return listing.files
  }

  async #list(dir: string): Promise<readonly SyncFile[]> {
    const files: SyncFile[] = []
    await forEachYielding(await this.remote.getFiles(dir), (file) => {
      const name = file.name.normalize()
      files.push(name === file.name ? file : { ...file, name })
    })
    return files
  }
}
