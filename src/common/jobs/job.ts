import type { ErrorReason } from '#common/errors/error_reason.ts'

/**
 * A kind of background job, such as an import: its name and the type of its result. The core runs the job, and the page watches
 * it.
 */
export interface JobKind<Result> {
  readonly name: string
  /** Never set. This field only carries the type of the job's result. */
  readonly result?: Result
}

/** The latest background job of its kind, running or ended, as pages see it. */
export interface Job<Result = unknown> {
  readonly id: number
  readonly kind: string
  readonly status: 'running' | 'done' | 'failed' | 'cancelled'
  readonly progress: JobProgress
  /** Result of the job. Set only if the job has succeeded. */
  readonly result?: Result
  /** Why the job has failed. Set only if it has failed. */
  readonly reason?: ErrorReason
}

export interface JobProgress {
  readonly done: number
  /** Value that `done` reaches at the end of the job, or 0 if it is unknown. */
  readonly total: number
  /** What the job is doing now, as text in the user's language. */
  readonly step?: string
}
