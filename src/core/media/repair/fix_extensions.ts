import { existsSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { join, posix } from 'node:path'
import type { RepairOutcome } from '#common/jobs/repair_job.ts'
import { S } from '#common/texts/s.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { hasPicture, isVideo, thumbnailOrPhotoPath } from '#core/db/media/media_conditions.ts'
import { replaceFile } from '#core/db/media/replace_file.ts'
import { storedName } from '#core/db/media/stored_name.ts'
import { chunk } from '#core/jobs/chunk.ts'
import { createYield } from '#core/jobs/create_yield.ts'
import type { Task } from '#core/jobs/jobs.ts'
import { isCopyOf } from '#core/media/is_copy_of.ts'
import { detectExtension } from './detect_extension.ts'
import { ImageLists } from './image_lists.ts'
import { fileAt, type Move, moveFiles } from './move_files.ts'
import { ReferencedFiles } from './referenced_files.ts'
import { type RepairContext, repairable } from './repair_context.ts'

interface Picture {
  readonly path: string
  /** Of the photo itself, or of a film's still. */
  readonly picture: string
  readonly isStill: number
}

interface Renaming extends Move {
  readonly old: Picture
  readonly next: string
}

const atOnce = 100

/** A PNG that somebody called a.jpg becomes a.png. One whose right name is taken stays as it is. */
export async function fixExtensions(library: RepairContext, task: Task): Promise<RepairOutcome> {
  const { db } = library
  const pictures = db.all<Picture>(
    `SELECT path, ${thumbnailOrPhotoPath} AS picture, ${isVideo} AS isStill FROM diary_media
     WHERE deleted = 0 AND ${hasPicture} ORDER BY path`,
  )
  const named = new ReferencedFiles(db)
  const lists = new ImageLists(db)
  const total = pictures.length
  let examined = 0
  let changed = 0
  const breath = createYield()
  for (const some of chunk(pictures, atOnce)) {
    task.signal.throwIfAborted()
    await breath()
    const found = await Promise.all(some.map((picture) => renamingOf(library, named, picture)))
    const moved = await moveFiles(
      db,
      found.filter((renaming) => renaming !== undefined),
      (renaming) => {
        const isWritten = write(db, named, renaming)
        if (isWritten) lists.rename(renaming.old.picture.replaceAll('\\', '/'), renaming.next)
        return isWritten
      },
    )
    // The clean-up takes the others away later.
    const copied = library.dailyCopy.pathsAmong(moved.map(({ old }) => old.picture))
    const left = moved.filter(({ old, from }) => {
      return !copied.has(old.picture) && !named.has(old.picture, old.path) && existsSync(from)
    })
    db.beforeFilesDeleted(left.map(({ from }) => from))
    await Promise.all(left.map(({ from }) => rm(from, { force: true })))
    examined += some.length
    changed += moved.length
    task.tell({ done: examined, total, step: S.checkingPicturesProgress(examined, total) })
  }
  return { examined, changed, skipped: 0 }
}

async function renamingOf(
  library: RepairContext,
  named: ReferencedFiles,
  old: Picture,
): Promise<Renaming | undefined> {
  const stored = repairable(library, old.picture)
  if (!stored) return undefined
  const present = posix.extname(stored)
  const betterFor = (file: string) => {
    const ending = detectExtension(file)
    return ending === present.toLowerCase() ? undefined : ending
  }
  // Nearly all end here, and to ask for each of fifty thousand where it really lies would take the longest.
  const name = storedName(stored)
  if (name && !betterFor(join(library.db.imageFolder, name))) return undefined
  const from = await library.files.find(stored)
  const ending = from && betterFor(from)
  if (!ending) return undefined
  const next = stored.slice(0, stored.length - present.length) + ending
  const to = await library.files.resolve(next)
  if (existsSync(to) && !(await isCopyOf(from, to))) return undefined
  return named.claim(next) ? { old, next, from, to } : undefined
}

function write(db: AppDb, named: ReferencedFiles, { old, next, to }: Renaming): boolean {
  const { path, picture, isStill } = old
  if (!isStill && !replaceFile(db, path, fileAt(to, next))) return false
  if (!named.isStill(picture)) return true
  // Just later than before: whatever a person has changed elsewhere since wins.
  const renaming = `UPDATE diary_media SET thumbnail_path = ?, update_time = update_time + ${db.timeStep}
    WHERE thumbnail_path = ?`
  if (db.run(renaming, next, picture) > 0) named.renameStill(picture, next)
  return true
}
