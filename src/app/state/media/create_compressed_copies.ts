import { core } from '#app/bridge/core.ts'
import { showJobProgress } from '#app/layers/show_job_progress.ts'
import { compressJob } from '#common/jobs/compress_job.ts'

/**
 * Makes the small copies of all pictures while the person waits. Nothing depends on them: what is still without one is
 * shown all the same.
 */
export async function createCompressedCopies(): Promise<void> {
  await core.media.compressAll()
  await showJobProgress(compressJob, '')
}
