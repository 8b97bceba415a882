import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { chunk } from '#common/collections/chunk.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import type { ImageRepairOutcome } from '#common/jobs/image_repair_job.ts'
import { mediaTypes } from '#common/records/media/media_type.ts'
import { replaceMediaFile } from '#core/db/media/replace_media_file.ts'
import { firstFreePath, type MediaOwner } from '#core/db/media/unique_media_path.ts'
import type { JobContext } from '#core/jobs/jobs.ts'
import { isCopyOf } from '#core/media/is_copy_of.ts'
import { FileNamesInUse } from './file_names_in_use.ts'
import { type FileMove, fileRowValues, moveFiles } from './move_files.ts'
import { type RepairContext, repairablePath } from './repair_context.ts'

interface InFolder extends MediaOwner {
  readonly path: string
}

const batchSize = 100

/**
 * Replaces stored paths that contain folders by plain file names. Earlier app versions stored such paths, and many of them are
 * only valid on one device. The old files stay where they are.
 */
export async function flattenMediaPaths(
  context: RepairContext,
  job: JobContext,
): Promise<ImageRepairOutcome> {
  const { db } = context
  const rows = db
    .all<InFolder>(
      `SELECT path, diary, comment FROM diary_media
       WHERE deleted = 0 AND path GLOB '*[/\\]*' AND media_type < ? ORDER BY path`,
      mediaTypes.length,
    )
    .filter(({ path }) => repairablePath(context, path))
  const namesInUse = new FileNamesInUse(db)
  const outcome = { examined: 0, changed: 0, skipped: 0 }
  for (const batch of chunk(rows, batchSize)) {
    job.signal.throwIfAborted()
    const moves = []
    for (const row of batch) moves.push(await planMove(context, namesInUse, row))
    const moved = await moveFiles(db, moves, ({ path, next, to }) =>
      replaceMediaFile(db, path, fileRowValues(to, next)),
    )
    outcome.examined += batch.length
    outcome.changed += moved.length
    job.reportProgress({ done: outcome.examined, total: rows.length })
  }
  return outcome
}

interface Renaming extends FileMove {
  readonly path: string
  readonly next: string
}

/**
 * Finds a free name in the image folder. A name isn't free if it belongs to a picture on this device, or to one whose file
 * hasn't arrived from another device yet.
 */
async function planMove(
  { db, files }: RepairContext,
  namesInUse: FileNamesInUse,
  row: InFolder,
): Promise<Renaming> {
  const from = await files.find(row.path)
  const takenNames = new Set<string>()
  for (;;) {
    const next = firstFreePath(
      fileNameOf(row.path),
      row,
      (name) => takenNames.has(name) || !namesInUse.claim(name, row.path),
    )
    const to = join(db.imageFolder, next)
    // If the file isn't on this device, nothing is moved and only the row gets the new name.
    if (!from) return { path: row.path, next, from: to, to }
    if (!existsSync(to) || (await isCopyOf(from, to))) return { path: row.path, next, from, to }
    takenNames.add(next)
  }
}
