import { connectionState } from '#app/bridge/connection.ts'
import { core } from '#app/bridge/core.ts'
import { latestJobOf, latestJobs } from '#app/bridge/latest_jobs.ts'
import type { Job, JobKind } from '#common/jobs/job.ts'
import { withLoadingCover } from './with_loading_cover.ts'

/**
 * Covers the app and shows the progress of the core's running job of this kind, until it ends or the user cancels it. Resolves
 * with the ended job, or with undefined if none is running or the core was closed during the job.
 */
export function showJobProgress<Result>(
  kind: JobKind<Result>,
  text: string,
): Promise<Job<Result> | undefined> {
  return withLoadingCover(text, (updateCover) => {
    return new Promise((resolve) => {
      let unsubscribe = () => {}
      const end = (job?: Job<Result>) => {
        resolve(job)
        // `subscribe` calls its listener at once, when `unsubscribe` isn't set yet. So `unsubscribe` is called a moment later.
        queueMicrotask(() => unsubscribe())
      }
      const update = () => {
        const job = latestJobOf(kind)
        if (job?.status !== 'running') return end(job)
        const { done, total, step = text } = job.progress
        updateCover({
          text: step,
          share: total > 0 ? done / total : undefined,
          // Without a connection to the core the job can't be cancelled. The cancel button then only removes the cover.
          onCancel: () => (connectionState.value === 'open' ? void core.jobs.cancel(job.id) : end()),
        })
      }
      unsubscribe = latestJobs.subscribe(update)
    })
  })
}
