import { type ReadonlySignal, signal } from '@preact/signals-core'
import type { Job, JobKind } from '#common/jobs/job.ts'
import { onCoreEvent } from './core.ts'

const latestJobs = signal<readonly Job[]>([])

/** The latest job of each kind, also if another page has started it. */
export const jobs: ReadonlySignal<readonly Job[]> = latestJobs

/** Returns the latest job of this kind. */
export function jobOf<Result>({ name }: JobKind<Result>): Job<Result> | undefined {
  return latestJobs.peek().find(({ kind }) => kind === name) as Job<Result> | undefined
}

/** Replaces all jobs at the start of a connection. If the core has ended, its jobs have ended too. */
export function adoptJobs(all: readonly Job[]): void {
  latestJobs.value = all
}

onCoreEvent('jobChanged', (job) => {
  latestJobs.value = [...latestJobs.value.filter(({ kind }) => kind !== job.kind), job]
})
