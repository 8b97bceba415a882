import type { ImportSource } from '#common/jobs/import_job.ts'
import type { Instant } from '#common/time/instant.ts'
import type { SyncLogFile, SyncLogPiece } from '#core/sync/sync_api.ts'

/**
 * Imports the diaries of other apps. A job of the kind `importJobKind` reports the progress and the result, and
 * `jobs.cancel(id)` stops an import.
 */
export interface ImportApi {
  /** Starts importing a picked file, unless another import is running. `time` becomes the update time of the entries. */
  start(source: ImportSource, path: string, time: Instant): void

  /** Returns the log of the latest import. Later lines come as `importLogged` events. */
  log(): SyncLogPiece

  /** Returns the log files of the last imports, newest first. */
  history(): Promise<readonly SyncLogFile[]>
}
