import type { JobKind } from './job.ts'

/** Kind of the background job that creates smaller copies of all photos and video thumbnails. The app shows these copies. */
export const compressedCopiesJobKind: JobKind<void> = { name: 'compress' }
