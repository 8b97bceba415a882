import { existsSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { join, posix } from 'node:path'
import { chunk } from '#common/collections/chunk.ts'
import type { ImageRepairOutcome } from '#common/jobs/image_repair_job.ts'
import { S } from '#common/texts/s.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { fileNameFromMediaPath } from '#core/db/media/file_name_from_media_path.ts'
import { hasPicture, isVideo, thumbnailOrPhotoPath } from '#core/db/media/media_conditions.ts'
import { replaceMediaFile } from '#core/db/media/replace_media_file.ts'
import { createYield } from '#core/jobs/create_yield.ts'
import type { JobContext } from '#core/jobs/jobs.ts'
import { isCopyOf } from '#core/media/is_copy_of.ts'
import { detectExtension } from './detect_extension.ts'
import { FileNamesInUse } from './file_names_in_use.ts'
import { LegacyImageReferenceUpdater } from './legacy_image_reference_updater.ts'
import { type FileMove, fileRowValues, moveFiles } from './move_files.ts'
import { type RepairContext, repairablePath } from './repair_context.ts'

interface Picture {
  readonly path: string
  /** Path of the picture that is checked: the photo itself, or the thumbnail of a video. */
  readonly picture: string
  readonly isThumbnail: number
}

interface Renaming extends FileMove {
  readonly old: Picture
  readonly next: string
}

const batchSize = 100

/**
 * Corrects the extensions of pictures: a PNG with the name a.jpg becomes a.png. If the correct name is taken, the picture keeps
 * the wrong one.
 */
export async function fixExtensions(context: RepairContext, job: JobContext): Promise<ImageRepairOutcome> {
  const { db } = context
  const pictures = db.all<Picture>(
    `SELECT path, ${thumbnailOrPhotoPath} AS picture, ${isVideo} AS isThumbnail FROM diary_media
     WHERE deleted = 0 AND ${hasPicture} ORDER BY path`,
  )
  const namesInUse = new FileNamesInUse(db)
  const lists = new LegacyImageReferenceUpdater(db)
  const total = pictures.length
  let examined = 0
  let changed = 0
  const yieldIfNeeded = createYield()
  for (const batch of chunk(pictures, batchSize)) {
    job.signal.throwIfAborted()
    await yieldIfNeeded()
    const found = await Promise.all(batch.map((picture) => planRenaming(context, namesInUse, picture)))
    const moved = await moveFiles(
      db,
      found.filter((renaming) => renaming !== undefined),
      (renaming) => {
        const isUpdated = updateRows(db, namesInUse, renaming)
        if (isUpdated) lists.rename(renaming.old.picture.replaceAll('\\', '/'), renaming.next)
        return isUpdated
      },
    )
    // Deletes the old files of the renamed pictures. An old file stays if the daily copy of the database or another media row
    // still refers to it. The user can delete it later, with all unused files.
    const inDailyCopy = context.dailyCopy.pathsAmong(moved.map(({ old }) => old.picture))
    const unused = moved.filter(({ old, from }) => {
      return !inDailyCopy.has(old.picture) && !namesInUse.has(old.picture, old.path) && existsSync(from)
    })
    db.beforeFilesDeleted(unused.map(({ from }) => from))
    await Promise.all(unused.map(({ from }) => rm(from, { force: true })))
    examined += batch.length
    changed += moved.length
    job.reportProgress({ done: examined, total, step: S.checkingPicturesProgress(examined, total) })
  }
  return { examined, changed, skipped: 0 }
}

async function planRenaming(
  context: RepairContext,
  namesInUse: FileNamesInUse,
  old: Picture,
): Promise<Renaming | undefined> {
  const stored = repairablePath(context, old.picture)
  if (!stored) return undefined
  const currentExtension = posix.extname(stored)
  const correctExtension = (file: string) => {
    const extension = detectExtension(file)
    return extension === currentExtension.toLowerCase() ? undefined : extension
  }
  // Fast path for the many pictures whose extension is correct. Resolving the real paths of 50,000 files would take longer than
  // everything else.
  const name = fileNameFromMediaPath(stored)
  if (name && !correctExtension(join(context.db.imageFolder, name))) return undefined
  const from = await context.files.find(stored)
  const extension = from && correctExtension(from)
  if (!extension) return undefined
  const next = stored.slice(0, stored.length - currentExtension.length) + extension
  const to = await context.files.resolve(next)
  if (existsSync(to) && !(await isCopyOf(from, to))) return undefined
  return namesInUse.claim(next) ? { old, next, from, to } : undefined
}

function updateRows(db: AppDb, namesInUse: FileNamesInUse, { old, next, to }: Renaming): boolean {
  const { path, picture, isThumbnail } = old
  if (!isThumbnail && !replaceMediaFile(db, path, fileRowValues(to, next))) return false
  if (!namesInUse.isThumbnail(picture)) return true
  // The update time of the row grows only by the smallest step, so that a later change by the user on another device wins.
  const renaming = `UPDATE diary_media SET thumbnail_path = ?, update_time = update_time + ${db.timeStep}
    WHERE thumbnail_path = ?`
  if (db.run(renaming, next, picture) > 0) namesInUse.renameThumbnail(picture, next)
  return true
}
