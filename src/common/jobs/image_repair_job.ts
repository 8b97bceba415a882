import type { JobKind } from './job.ts'

/**
 * `folders`: gives a plain name to files whose stored path contains a folder. `endings`: corrects file extensions that don't
 * fit the image. `heic`: converts HEIC photos to JPEG.
 */
export type ImageRepair = 'folders' | 'endings' | 'heic'

export interface ImageRepairOutcome {
  readonly examined: number
  readonly changed: number
  /** Images that should have been changed but couldn't be. */
  readonly skipped: number
}

/** Corrects the file names of images, together with the database rows that contain them. */
export const imageRepairJob: JobKind<ImageRepairOutcome> = { name: 'repair' }
