import type { JobKind } from './job.ts'

/** Background job that creates smaller copies of all photos and video thumbnails. The app shows these copies. */
export const compressedCopiesJob: JobKind<void> = { name: 'compress' }
