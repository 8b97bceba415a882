import { S } from '#common/texts/s.ts'
import { hasPicture, thumbnailOrPhotoPath } from '#core/db/media/media_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import type { JobContext } from '#core/jobs/jobs.ts'
import type { ImageCompressHelper } from './compressed_copy_cache.ts'

/** Number of pictures that are compressed at the same time. `compressPicture` accepts no more. */
const parallelCount = 2
const picturesPerSecond = 10

/** Creates the missing compressed copies of all photos and video thumbnails. */
export async function createMissingCompressedCopies(
  db: TableStore,
  copies: ImageCompressHelper,
  job: JobContext,
): Promise<void> {
  const stored: { picture: string }[] = db.all(
    `SELECT ${thumbnailOrPhotoPath} AS picture FROM diary_media
     WHERE deleted = 0 AND ${hasPicture}`,
  )
  const missing: string[] = []
  await forEachYielding(stored, ({ picture }) => {
    if (!copies.isCompressImageExists(picture)) missing.push(picture)
  })
  const total = missing.length
  const step = S.prepareEstimateSeconds(Math.floor(total / picturesPerSecond))
  let done = 0
  job.reportProgress({ done, total, step })
  const remaining = missing.values()
  const compressNext = async () => {
    for (const picture of remaining) {
      job.signal.throwIfAborted()
      // Continues if the picture can't be read: a row from another device may refer to any file.
      await copies.compressImage(picture)
      job.reportProgress({ done: ++done, total, step })
    }
  }
  await Promise.all(Array.from({ length: parallelCount }, compressNext))
}
