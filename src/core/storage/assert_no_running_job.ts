import { AppException } from '#common/errors/error_with_reason.ts'
import type { Jobs } from '#core/jobs/jobs.ts'

/** Throws if a job such as a sync, import or export is running: its files must not be changed. */
export function assertNoRunningJob(jobs: Jobs): void {
  const runningJob = jobs.list().find(({ status }) => status === 'running')
  if (runningJob) throw new AppException(`A job is still running: ${runningJob.kind}`, 'errorAtWork')
}
