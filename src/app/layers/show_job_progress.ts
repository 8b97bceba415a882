import { connectionState } from '#app/bridge/connection.ts'
import { core } from '#app/bridge/core.ts'
import { jobOf, jobs } from '#app/bridge/jobs.ts'
import type { Job, JobKind } from '#common/jobs/job.ts'
import { withLoading } from './loading.ts'

/**
 * Covers the page as long as the core works at a job of this kind, and answers how it ended: nothing when none is under
 * way, or when the core has gone and taken it along. The person can stop it.
 */
export function showJobProgress<Result>(
  kind: JobKind<Result>,
  text: string,
): Promise<Job<Result> | undefined> {
  return withLoading(text, (say) => {
    return new Promise((resolve) => {
      let stop = () => {}
      const end = (job?: Job<Result>) => {
        resolve(job)
        // The first look comes before there is anything to stop.
        queueMicrotask(() => stop())
      }
      const follow = () => {
        const job = jobOf(kind)
        if (job?.status !== 'running') return end(job)
        const { done, total, step = text } = job.progress
        say({
          text: step,
          share: total > 0 ? done / total : undefined,
          // While the core is away, only the waiting can be stopped.
          onCancel: () => (connectionState.value === 'open' ? void core.jobs.cancel(job.id) : end()),
        })
      }
      stop = jobs.subscribe(follow)
    })
  })
}
