import { S } from '#common/texts/s.ts'
import { hasPicture, thumbnailOrPhotoPath } from '#core/db/media/media_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import type { Task } from '#core/jobs/jobs.ts'
import type { ImageCompressHelper } from './image_compress_helper.ts'

/** As many as are worked on at a time anyway. */
const atOnce = 2
const picturesPerSecond = 10

/** Makes the copies that are missing of all photos, and of the stills of films. */
export async function compressLibrary(
  db: TableStore,
  copies: ImageCompressHelper,
  task: Task,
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
  task.tell({ done, total, step })
  const left = missing.values()
  const makeOneByOne = async () => {
    for (const picture of left) {
      task.signal.throwIfAborted()
      // A row of another device may name what can't be read here.
      await copies.compressImage(picture)
      task.tell({ done: ++done, total, step })
    }
  }
  await Promise.all(Array.from({ length: atOnce }, makeOneByOne))
}
