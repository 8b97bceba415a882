import { type ReadonlySignal, signal } from '@preact/signals-core'
import type { Job, JobKind } from '#common/jobs/job.ts'
import { onCoreEvent } from './core.ts'

const known = signal<readonly Job[]>([])

/** The latest job of each kind, also one that another page has begun. */
export const jobs: ReadonlySignal<readonly Job[]> = known

/** The latest one of a kind. */
export function jobOf<Result>({ name }: JobKind<Result>): Job<Result> | undefined {
  return known.peek().find(({ kind }) => kind === name) as Job<Result> | undefined
}

/** Takes over what the core knows at the start of a connection. A core that has ended took its jobs along. */
export function adoptJobs(all: readonly Job[]): void {
  known.value = all
}

onCoreEvent('jobChanged', (job) => {
  known.value = [...known.value.filter(({ kind }) => kind !== job.kind), job]
})
