import { AppException } from '#common/errors/app_exception.ts'
import type { Jobs } from '#core/jobs/jobs.ts'

/** Whoever syncs, imports or exports finds its files as it has left them. */
export function assertNoRunningJob(jobs: Jobs): void {
  const working = jobs.list().find(({ status }) => status === 'running')
  if (working) throw new AppException(`${working.kind} is under way`, 'errorAtWork')
}
