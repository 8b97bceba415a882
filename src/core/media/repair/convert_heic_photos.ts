import { existsSync } from 'node:fs'
import { withoutExtension } from '#common/files/without_extension.ts'
import type { ImageRepairOutcome } from '#common/jobs/image_repair_job.ts'
import { ImageUtils } from '#common/pictures/image_kind_by_path.ts'
import { S } from '#common/texts/s.ts'
import { isPhoto } from '#core/db/media/media_conditions.ts'
import { replaceMediaFile } from '#core/db/media/replace_media_file.ts'
import type { JobContext } from '#core/jobs/jobs.ts'
import { isCopyOf } from '#core/media/is_copy_of.ts'
import { detectExtension } from './detect_extension.ts'
import { FileNamesInUse } from './file_names_in_use.ts'
import { LegacyImageReferenceUpdater } from './legacy_image_reference_updater.ts'
import { fileRowValues, moveFiles } from './move_files.ts'
import { type RepairContext, repairablePath } from './repair_context.ts'

/** Converts HEIC photos, which few programs can show, to JPEG. The HEIC files are deleted later, with all unused files. */
export async function convertHeicPhotos(
  context: RepairContext,
  job: JobContext,
): Promise<ImageRepairOutcome> {
  const { db } = context
  const photos = db
    .all<{ path: string }>(`SELECT path FROM diary_media WHERE deleted = 0 AND ${isPhoto} ORDER BY path`)
    .filter(({ path }) => repairablePath(context, path))
  const namesInUse = new FileNamesInUse(db)
  const lists = new LegacyImageReferenceUpdater(db)
  const total = photos.length
  const outcome = { examined: 0, changed: 0, skipped: 0 }
  for (const { path } of photos) {
    job.signal.throwIfAborted()
    const done = ++outcome.examined
    job.reportProgress({ done, total, step: S.convertingHeicProgress(done, total) })
    const found = await convert(context, namesInUse, lists, path)
    if (found) outcome[found]++
  }
  return outcome
}

/** Converts one photo. Returns undefined if it isn't a HEIC photo. */
async function convert(
  { db, files, heic }: RepairContext,
  namesInUse: FileNamesInUse,
  lists: LegacyImageReferenceUpdater,
  path: string,
): Promise<'changed' | 'skipped' | undefined> {
  const stored = path.replaceAll('\\', '/')
  const photo = await files.find(stored)
  if (!photo) return 'skipped'
  // A HEIC photo with a wrong extension must first be corrected by `fixExtensions`.
  if (!ImageUtils.isHeicOrHeif(stored)) {
    return /hei[cf]/.test(detectExtension(photo) ?? '') ? 'skipped' : undefined
  }
  const next = `${withoutExtension(stored)}.jpg`
  const to = await files.resolve(next)
  const from = await heic.resolve(photo)
  // An interrupted conversion may have left the same JPEG under the new name.
  const isFree = !existsSync(to) || (await isCopyOf(from, to))
  if (from === photo || !isFree || !namesInUse.claim(next)) return 'skipped'
  const moved = await moveFiles(db, [{ from, to }], () => {
    if (!replaceMediaFile(db, path, fileRowValues(to, next))) return false
    lists.rename(stored, next)
    return true
  })
  return moved.length > 0 ? 'changed' : 'skipped'
}
