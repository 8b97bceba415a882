import type { ErrorReason } from '#common/errors/error_reason.ts'

/** The name of a kind of job and the type of its result, for the core that runs it and the page that watches it. */
export interface JobKind<Result> {
  readonly name: string
  /** Never set. It only carries the type of the result. */
  readonly result?: Result
}

/** The latest job of its kind, running or ended, as pages see it. */
export interface Job<Result = unknown> {
  readonly id: number
  readonly kind: string
  readonly status: 'running' | 'done' | 'failed' | 'cancelled'
  readonly progress: JobProgress
  /** Result of the job. Set only when it is done. */
  readonly result?: Result
  /** Why the job has failed. Set only then. */
  readonly reason?: ErrorReason
}

export interface JobProgress {
  readonly done: number
  /** Value of `done` at the end of the job, or 0 if it is unknown. */
  readonly total: number
  /** What the job is doing now, in the user's language. */
  readonly step?: string
}
