import type { JobKind } from './job.ts'

/** Creates the smaller copies that are shown of all photos and video thumbnails. */
export const displayCopiesJob: JobKind<void> = { name: 'compress' }
