import type { ImportSource } from '#common/jobs/import_job.ts'
import type { Millis } from '#common/time/millis.ts'
import type { SyncLogFile, SyncLogPiece } from '#core/sync/sync_api.ts'

/** Takes in other diaries. How far an import is and how it ends is told by `importJob`; `jobs.cancel(id)` stops it. */
export interface ImportApi {
  /** Begins to read a picked file, unless another import is under way. The entries count as changed at this time. */
  start(source: ImportSource, path: string, time: Millis): void

  /** The log of the latest import. `importLogged` tells what comes after. */
  log(): SyncLogPiece

  /** The log files of the last imports, newest first. */
  history(): Promise<readonly SyncLogFile[]>
}
