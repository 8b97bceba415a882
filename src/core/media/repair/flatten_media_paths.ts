import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { fileNameOf } from '#common/files/file_name_of.ts'
import type { RepairOutcome } from '#common/jobs/repair_job.ts'
import { mediaTypes } from '#common/records/media/media_type.ts'
import { replaceFile } from '#core/db/media/replace_file.ts'
import { firstFreePath, type MediaOwner } from '#core/db/media/unique_path.ts'
import { chunk } from '#core/jobs/chunk.ts'
import type { Task } from '#core/jobs/jobs.ts'
import { isCopyOf } from '#core/media/is_copy_of.ts'
import { fileAt, type Move, moveFiles } from './move_files.ts'
import { ReferencedFiles } from './referenced_files.ts'
import { type RepairContext, repairable } from './repair_context.ts'

interface InFolder extends MediaOwner {
  readonly path: string
}

const atOnce = 100

/**
 * Earlier versions stored media under paths with folders, often those of one device. Each gets a plain name, by which all
 * devices and drives know it. The old file stays where it was.
 */
export async function flattenMediaPaths(library: RepairContext, task: Task): Promise<RepairOutcome> {
  const { db } = library
  const rows = db
    .all<InFolder>(
      `SELECT path, diary, comment FROM diary_media
       WHERE deleted = 0 AND path GLOB '*[/\\]*' AND media_type < ? ORDER BY path`,
      mediaTypes.length,
    )
    .filter(({ path }) => repairable(library, path))
  const named = new ReferencedFiles(db)
  const outcome = { examined: 0, changed: 0, skipped: 0 }
  for (const some of chunk(rows, atOnce)) {
    task.signal.throwIfAborted()
    const moves = []
    for (const row of some) moves.push(await plainNameOf(library, named, row))
    const moved = await moveFiles(db, moves, ({ path, next, to }) => replaceFile(db, path, fileAt(to, next)))
    outcome.examined += some.length
    outcome.changed += moved.length
    task.tell({ done: outcome.examined, total: rows.length })
  }
  return outcome
}

interface Renaming extends Move {
  readonly path: string
  readonly next: string
}

/** The name may belong to another picture, here or on a device whose file hasn't come yet. */
async function plainNameOf(
  { db, files }: RepairContext,
  named: ReferencedFiles,
  row: InFolder,
): Promise<Renaming> {
  const from = await files.find(row.path)
  const others = new Set<string>()
  for (;;) {
    const next = firstFreePath(
      fileNameOf(row.path),
      row,
      (name) => others.has(name) || !named.claim(name, row.path),
    )
    const to = join(db.imageFolder, next)
    // Without a file here, the row still leads to the one that a sync brings.
    if (!from) return { path: row.path, next, from: to, to }
    if (!existsSync(to) || (await isCopyOf(from, to))) return { path: row.path, next, from, to }
    others.add(next)
  }
}
