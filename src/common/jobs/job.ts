import type { ErrorReason } from '#common/errors/error_reason.ts'

/** Names a kind of long work and the type of its result, for the core that does it and the page that watches it. */
export interface JobKind<Result> {
  readonly name: string
  /** Never there: it only carries the type. */
  readonly result?: Result
}

/** A long work of the core as pages see it: the latest one of its kind, running or ended. */
export interface Job<Result = unknown> {
  readonly id: number
  readonly kind: string
  readonly status: 'running' | 'done' | 'failed' | 'cancelled'
  readonly progress: JobProgress
  /** There when it is done. */
  readonly result?: Result
  /** There when it has failed. */
  readonly reason?: ErrorReason
}

export interface JobProgress {
  readonly done: number
  /** 0 while nobody knows. */
  readonly total: number
  /** What is under way, in the person's language. */
  readonly step?: string
}
