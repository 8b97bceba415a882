import { randomInt } from 'node:crypto'
import { classifyError } from '#common/errors/error_reason.ts'
import type { SyncRemoteType } from '#common/records/sync/sync_run_config.ts'
import { S } from '#common/texts/s.ts'

/** Upload or download of one file during a sync. */
export interface SyncTask {
  /** Name of the transfer in the log, for example "upload a.jpg". */
  readonly label: string
  perform(): Promise<void>
}

export interface ExecutorResult {
  readonly successCount: number
  readonly failedCount: number
  /** Error of the last upload or download that has failed. */
  readonly failure?: unknown
}

/** Maximum number of parallel transfers for each type of sync location. */
const concurrency: Readonly<Record<SyncRemoteType, number>> = {
  local: 5,
  localNetwork: 8,
  aDrive: 1,
  webDav: 1,
  iCloud: 5,
  baidu: 1,
}

/**
 * After this many failed transfers in a row, the sync location counts as unreachable, and the remaining transfers fail without
 * a try. A timeout takes minutes, so two of them are enough.
 */
const maxFailuresInARow = 10

interface Options {
  readonly type: SyncRemoteType
  readonly signal: AbortSignal
  readonly log: (line: string) => void
  readonly progress: (done: number, total: number) => void
}

interface TaskCallbacks {
  onStart?(index: number, task: SyncTask): void
  onSuccess(index: number, task: SyncTask): void
  onFailure(index: number, task: SyncTask, reason: string): void
}

/**
 * Performs all uploads and downloads of a sync, in parallel if the sync location allows it. At the end, tries the failed ones a
 * second time.
 */
export async function executeTasks(
  tasks: readonly SyncTask[],
  { type, signal, log, progress }: Options,
): Promise<ExecutorResult> {
  const total = tasks.length
  if (total === 0) return { successCount: 0, failedCount: 0 }
  let failure: unknown
  let failuresInARow = 0
  const runPass = async (list: readonly SyncTask[], callbacks: TaskCallbacks) => {
    const failed: SyncTask[] = []
    // If the first pass through the transfers gave up, the second pass gives up after one more failure.
    failuresInARow = Math.min(failuresInARow, maxFailuresInARow - 1)
    const perform = async (task: SyncTask, index: number) => {
      signal.throwIfAborted()
      callbacks.onStart?.(index, task)
      try {
        if (failuresInARow >= maxFailuresInARow) throw new Error(S.logTasksGivenUp)
        await task.perform()
        failuresInARow = 0
        callbacks.onSuccess(index, task)
      } catch (error) {
        signal.throwIfAborted()
        failed.push(task)
        // Keep the error of a transfer that was tried, not that of transfers that failed without a try.
        if (failuresInARow < maxFailuresInARow) failure = error
        failuresInARow += classifyError(error) === 'errorTooSlow' ? maxFailuresInARow / 2 : 1
        callbacks.onFailure(index, task, (error as Error).message)
      }
    }
    const queue = list.entries()
    const performAll = async () => {
      for (const [index, task] of queue) await perform(task, index)
    }
    await Promise.all(Array.from({ length: concurrency[type] }, performAll))
    return failed
  }

  progress(0, total)
  log(S.logTasks(total, concurrency[type]))
  let done = 0
  // Start with a random transfer. A sync location may refuse some files permanently, for example names with a colon. If these
  // always came first, each sync would give up before it reached the others.
  const firstIndex = randomInt(total)
  const failed = await runPass([...tasks.slice(firstIndex), ...tasks.slice(0, firstIndex)], {
    onSuccess(index, { label }) {
      log(`(${index + 1}/${total}) ${S.logTaskDone(label)}`)
      progress(++done, total)
    },
    onFailure(index, { label }, reason) {
      log(`(${index + 1}/${total}) ${S.logTaskFailed(label, reason)}`)
      // Transfers that are no longer tried don't count as done. Otherwise a sync that gives up would report 100% for a moment.
      if (failuresInARow < maxFailuresInARow) progress(++done, total)
    },
  })
  let succeeded = total - failed.length
  log(S.logFirstPass(succeeded, failed.length))
  progress(succeeded, total)
  if (failed.length === 0) return { successCount: total, failedCount: 0 }

  log(S.logSecondPass(failed.length))
  const failedAgain = await runPass(failed, {
    onStart: (index, { label }) => log(`(${S.logTaskAgain}, ${index + 1}/${failed.length}) ${label}`),
    onSuccess(_, { label }) {
      log(S.logTaskDoneAgain(label))
      progress(++succeeded, total)
    },
    onFailure: (_, { label }, reason) => log(S.logTaskFailedAgain(label, reason)),
  })
  log(S.logSecondPassEnd(failed.length - failedAgain.length, failedAgain.length))
  return { successCount: succeeded, failedCount: failedAgain.length, failure }
}

export const percentOf = (done: number, total: number) => ((done * 100) / total).toFixed(1)
