import { existsSync, statSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { dirname } from 'node:path'
import type { AppDb } from '#core/db/app_db.ts'
import type { replaceMediaFile } from '#core/db/media/replace_media_file.ts'
import { copyAtomically, fsyncFolder } from '#core/files/atomic_files.ts'
import { hardLinkOrThrow } from '#core/files/hard_link_or_throw.ts'

/** Old and new path of a file. They may be the same. */
export interface FileMove {
  readonly from: string
  readonly to: string
}

/**
 * Returns the new path and the size for the database row of a media file. The size is left out if the file isn't on this
 * device.
 */
export function fileRowValues(file: string, path: string): Parameters<typeof replaceMediaFile>[2] {
  const found = statSync(file, { throwIfNoEntry: false })
  return found ? { path, size: found.size } : { path }
}

/**
 * Moves files in three steps: it creates the new files, then it updates the database in one transaction, and the caller deletes
 * the old files. If this is interrupted, every row still refers to an existing file. `write` updates the row and returns
 * whether it did so.
 */
export async function moveFiles<M extends FileMove>(
  db: AppDb,
  moves: readonly M[],
  write: (move: M) => boolean,
): Promise<M[]> {
  const created: M[] = []
  let written: M[] = []
  try {
    for (const move of moves) {
      // A copy may exist already, from an interrupted repair or because a theme uses it. It must stay after a failure.
      if (existsSync(move.to) || move.from === move.to) continue
      await linkOrCopy(move)
      created.push(move)
    }
    // Flushes the folders with the new files. Otherwise, after a power cut, rows could refer to files that were never written
    // to the disk.
    await Promise.all([...new Set(moves.map(({ to }) => dirname(to)))].map(fsyncFolder))
    written = db.transaction(() => moves.filter(write))
  } finally {
    const unneeded = created.filter((move) => !written.includes(move))
    await Promise.all(unneeded.map(({ to }) => rm(to, { force: true })))
  }
  return written
}

/**
 * Creates a hard link, which takes no time and no space. Memory cards don't support hard links, so the file is copied there.
 */
async function linkOrCopy({ from, to }: FileMove): Promise<void> {
  try {
    hardLinkOrThrow(from, to)
  } catch {
    await copyAtomically(from, to)
  }
}
