import { type ReadonlySignal, signal } from '@preact/signals-core'
import type { Job, JobKind } from '#common/jobs/job.ts'
import { onCoreEvent } from './core.ts'

const jobSignal = signal<readonly Job[]>([])

/** The latest job of each kind in the core, also if another page has started it. */
export const latestJobs: ReadonlySignal<readonly Job[]> = jobSignal

/** Returns the latest job of this kind, or undefined if there was none. */
export function latestJobOf<Result>({ name }: JobKind<Result>): Job<Result> | undefined {
  return jobSignal.peek().find(({ kind }) => kind === name) as Job<Result> | undefined
}

/** Replaces all jobs at the start of a connection. If the core has ended, its jobs have ended too. */
export function replaceLatestJobs(all: readonly Job[]): void {
  jobSignal.value = all
}

onCoreEvent('jobChanged', (job) => {
  jobSignal.value = [...jobSignal.value.filter(({ kind }) => kind !== job.kind), job]
})
