import type { JobKind } from './job.ts'

/**
 * `folders`: pictures whose rows name a folder get plain names. `endings`: pictures get the endings that fit them.
 * `heic`: HEIC photos become JPEG.
 */
export type Repair = 'folders' | 'endings' | 'heic'

export interface RepairOutcome {
  readonly examined: number
  readonly changed: number
  /** Should have changed, and could not. */
  readonly skipped: number
}

/** Gives the diary's pictures better names, each with its rows. */
export const repairJob: JobKind<RepairOutcome> = { name: 'repair' }
