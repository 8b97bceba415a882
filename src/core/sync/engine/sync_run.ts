import { reasonOf } from '#common/errors/error_reason.ts'
import type { SyncConfig } from '#common/records/sync/sync_run_config.ts'
import type { SyncType } from '#common/records/sync/sync_type.ts'
import { S } from '#common/texts/s.ts'
import type { Instant } from '#common/time/instant.ts'
import type { JobContext } from '#core/jobs/jobs.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import type { DiarySyncLocalDataController } from '#core/sync/local/diary_sync_local_data_controller.ts'
import type { SyncLog } from '#core/sync/log/sync_log.ts'
import type { CachedRemoteDataController } from '#core/sync/remote/remote_data_controller.ts'
import { type ExecutorResult, executeTasks, percentOf, type SyncTask } from './sync_task_executor.ts'

/** Data and services that all steps of one sync operation use. */
export interface SyncRun extends JobContext {
  readonly config: SyncConfig
  /** Type of the sync location, as the settings name it. */
  readonly type: SyncType
  readonly start: Instant
  readonly local: DiarySyncLocalDataController
  readonly remote: CachedRemoteDataController
  readonly log: SyncLog
  /** Whether the app has started the sync by itself, not the user. */
  readonly isAutomatic: boolean
}

/**
 * Returns the error for a sync in which some transfers have failed. If the user can solve the cause, such as a full disk, the
 * error message names it.
 */
export function incompleteTransferError(
  message: string,
  { failedCount, failure: cause }: ExecutorResult,
): SyncError {
  const { type = 'unknown', userMessage: reason }: Partial<SyncError> =
    cause instanceof SyncError ? cause : {}
  if (type === 'insufficientStorage') return new SyncError(type, message, { cause })
  if (reasonOf(cause) === 'errorNoSpace') return new SyncError('unknown', message, { cause })
  const userMessage = reason ? S.syncFilesLeftBecause(failedCount, reason) : S.syncFilesLeft(failedCount)
  return new SyncError('unknown', message, { cause, userMessage })
}

/** Transfers files and reports the progress, for example "Downloading files: 3/9 (33.3%)". */
export function transferFiles(
  { config, log, signal, reportProgress }: SyncRun,
  tasks: readonly SyncTask[],
  title: string,
  write: (line: string) => void,
): Promise<ExecutorResult> {
  const progress = (done: number, total: number) => {
    const step = `${title}: ${done}/${total} (${percentOf(done, total)}%)`
    log.writeProgress(step)
    reportProgress({ done, total, step })
  }
  return executeTasks(tasks, { type: config.runtimeType, signal, log: write, progress })
}
