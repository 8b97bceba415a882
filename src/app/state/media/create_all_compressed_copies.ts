import { core } from '#app/bridge/core.ts'
import { showJobProgress } from '#app/layers/show_job_progress.ts'
import { compressedCopiesJobKind } from '#common/jobs/compressed_copies_job.ts'

/** Creates compressed copies of all pictures and shows the progress. Pictures without such a copy can still be shown. */
export async function createAllCompressedCopies(): Promise<void> {
  await core.media.compressAll()
  await showJobProgress(compressedCopiesJobKind, '')
}
