import { classifyError } from '#common/errors/error_reason.ts'
import { S } from '#common/texts/s.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import type { SyncRunContext } from './sync_run_context.ts'
import { type ExecutorResult, executeTasks, percentOf, type SyncTask } from './sync_task_executor.ts'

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
  if (classifyError(cause) === 'errorNoSpace') return new SyncError('unknown', message, { cause })
  const userMessage = reason ? S.syncFilesLeftBecause(failedCount, reason) : S.syncFilesLeft(failedCount)
  return new SyncError('unknown', message, { cause, userMessage })
}

/** Transfers files and reports the progress, for example "Downloading files: 3/9 (33.3%)". */
export function transferFiles(
  { config, log, signal, reportProgress }: SyncRunContext,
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
