import { randomInt } from 'node:crypto'
import { reasonOf } from '#common/errors/error_reason.ts'
import type { SyncRemoteType } from '#common/records/sync/sync_config.ts'
import { S } from '#common/texts/s.ts'

/** Upload or download of one file. */
export interface SyncTask {
  /** Text for the log, for example "upload a.jpg". */
  readonly what: string
  perform(): Promise<void>
}

export interface ExecutorResult {
  readonly successCount: number
  readonly failedCount: number
  /** Error of the last task that has failed. */
  readonly failure?: unknown
}

/** Maximum number of parallel transfers. */
const concurrency: Readonly<Record<SyncRemoteType, number>> = {
  local: 5,
  localNetwork: 8,
  aDrive: 1,
  webDav: 1,
  iCloud: 5,
  baidu: 1,
}

/**
 * After this many failures in a row, the sync location counts as unreachable, and the remaining tasks fail without a try. A
 * timeout counts as half of this number, because it takes minutes.
 */
const hopeless = 10

interface Options {
  readonly type: SyncRemoteType
  readonly signal: AbortSignal
  readonly log: (line: string) => void
  readonly progress: (done: number, total: number) => void
}

interface Steps {
  begins?(index: number, task: SyncTask): void
  succeeds(index: number, task: SyncTask): void
  fails(index: number, task: SyncTask, why: string): void
}

/** Performs all tasks, in parallel if the sync location allows it. Then repeats those that have failed once. */
export async function executeTasks(
  tasks: readonly SyncTask[],
  { type, signal, log, progress }: Options,
): Promise<ExecutorResult> {
  const total = tasks.length
  if (total === 0) return { successCount: 0, failedCount: 0 }
  let failure: unknown
  let inARow = 0
  const pass = async (list: readonly SyncTask[], steps: Steps) => {
    const failed: SyncTask[] = []
    // If the first pass gave up, the second one gives up after one more failure.
    inARow = Math.min(inARow, hopeless - 1)
    const perform = async (task: SyncTask, index: number) => {
      signal.throwIfAborted()
      steps.begins?.(index, task)
      try {
        if (inARow >= hopeless) throw new Error(S.logTasksGivenUp)
        await task.perform()
        inARow = 0
        steps.succeeds(index, task)
      } catch (error) {
        signal.throwIfAborted()
        failed.push(task)
        // Keep the real error, not that of the tasks that weren't tried.
        if (inARow < hopeless) failure = error
        inARow += reasonOf(error) === 'errorTooSlow' ? hopeless / 2 : 1
        steps.fails(index, task, (error as Error).message)
      }
    }
    const waiting = list.entries()
    const performAll = async () => {
      for (const [index, task] of waiting) await perform(task, index)
    }
    await Promise.all(Array.from({ length: concurrency[type] }, performAll))
    return failed
  }

  progress(0, total)
  log(S.logTasks(total, concurrency[type]))
  let done = 0
  // Start with a random task. A sync location may refuse some files permanently, for example names with a colon. If these
  // always came first, each run would give up before it reached the others.
  const first = randomInt(total)
  const failed = await pass([...tasks.slice(first), ...tasks.slice(0, first)], {
    succeeds(index, { what }) {
      log(`(${index + 1}/${total}) ${S.logTaskDone(what)}`)
      progress(++done, total)
    },
    fails(index, { what }, why) {
      log(`(${index + 1}/${total}) ${S.logTaskFailed(what, why)}`)
      progress(++done, total)
    },
  })
  let succeeded = total - failed.length
  log(S.logFirstPass(succeeded, failed.length))
  progress(succeeded, total)
  if (failed.length === 0) return { successCount: total, failedCount: 0 }

  log(S.logSecondPass(failed.length))
  const lost = await pass(failed, {
    begins: (index, { what }) => log(`(${S.logTaskAgain}, ${index + 1}/${failed.length}) ${what}`),
    succeeds(_, { what }) {
      log(S.logTaskDoneAgain(what))
      progress(++succeeded, total)
    },
    fails: (_, { what }, why) => log(S.logTaskFailedAgain(what, why)),
  })
  log(S.logSecondPassEnd(failed.length - lost.length, lost.length))
  return { successCount: succeeded, failedCount: lost.length, failure }
}

export const percentOf = (done: number, total: number) => ((done * 100) / total).toFixed(1)
