import type { JobKind } from './job.ts'

/** Makes the small copies that pictures are shown from, for all of the diary. */
export const compressJob: JobKind<void> = { name: 'compress' }
