import type { JobKind } from './job.ts'

/**
 * Ways to repair stored images. `folders` gives a plain name to files whose stored path contains a folder. `endings` corrects
 * file extensions that don't fit the image. `heic` converts HEIC photos to JPEG.
 */
export type ImageRepair = 'folders' | 'endings' | 'heic'

export interface ImageRepairOutcome {
  readonly examined: number
  readonly changed: number
  /** Number of images that should have been changed but couldn't be. */
  readonly skipped: number
}

/**
 * Kind of the background job that repairs the file names or formats of images, and updates the database rows that contain these
 * names.
 */
export const imageRepairJobKind: JobKind<ImageRepairOutcome> = { name: 'repair' }
