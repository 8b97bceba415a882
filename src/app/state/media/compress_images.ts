import { core } from '#app/bridge/core.ts'
import { withJob } from '#app/layers/with_job.ts'
import { compressJob } from '#common/jobs/compress_job.ts'

/**
 * Makes the small copies of all pictures while the person waits. Nothing depends on them: what is still without one is
 * shown all the same.
 */
export async function compressImages(): Promise<void> {
  await core.media.compressAll()
  await withJob(compressJob, '')
}
