/*
 * Renames pictures whose ending doesn't fit their content, in batches. For each batch,
 * `renamingOf` plans the new names, `moveFiles` creates the files and runs `write` on the rows,
 * and only then are old files deleted. `named` and `lists` are shared by all batches, so they must
 * follow each rename.
 */
import { existsSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { join, posix } from 'node:path'
import type { RepairOutcome } from '#common/jobs/repair_job.ts'
import { S } from '#common/texts/s.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { giveFile } from '#core/db/media/give_file.ts'
import { hasPicture, isFilm, picturePath } from '#core/db/media/kinds_of_media.ts'
import { storedName } from '#core/db/media/stored_name.ts'
import { newBreath } from '#core/jobs/breath.ts'
import type { Task } from '#core/jobs/jobs.ts'
import { slices } from '#core/jobs/slices.ts'
import { isCopyOf } from '#core/media/is_copy_of.ts'
import { ImageLists } from './image_lists.ts'
import { type Library, repairable } from './library.ts'
import { fileAt, type Move, moveFiles } from './move_files.ts'
import { NamedFiles } from './named_files.ts'
import { pictureEnding } from './picture_ending.ts'

interface Picture {
  /**
   * Identifies the media row. It differs from `picture` for a film.
   */
  readonly path: string
  /** Of the photo itself, or of a film's still. */
  readonly picture: string
  readonly isStill: number
}

interface Renaming extends Move {
  readonly old: Picture
  readonly next: string
}

/**
 * Also the number of pictures between two checks for cancellation: a batch that has begun is
 * finished.
 */
const atOnce = 100

/** A PNG that somebody called a.jpg becomes a.png. One whose right name is taken stays as it is. */
export async function mendEndings(library: Library, task: Task): Promise<RepairOutcome> {
  const { db } = library
  const pictures = db.all<Picture>(
    `SELECT path, ${picturePath} AS picture, ${isFilm} AS isStill FROM diary_media
     WHERE deleted = 0 AND ${hasPicture} ORDER BY path`,
  )
  const named = new NamedFiles(db)
  const lists = new ImageLists(db)
  const total = pictures.length
  let examined = 0
  let changed = 0
  const breath = newBreath()
  for (const some of slices(pictures, atOnce)) {
    task.signal.throwIfAborted()
    await breath()
    const found = await Promise.all(some.map((picture) => renamingOf(library, named, picture)))
    const moved = await moveFiles(
      db,
      found.filter((renaming) => renaming !== undefined),
      (renaming) => {
        // The picture lists change only if the row did, and in the same transaction.
        const isWritten = write(db, named, renaming)
        if (isWritten) lists.rename(renaming.old.picture.replaceAll('\\', '/'), renaming.next)
        return isWritten
      },
    )
    // The clean-up takes the others away later.
    const copied = library.dailyCopy.pathsAmong(moved.map(({ old }) => old.picture))
    // A file is deleted only if the daily copy doesn't name it, no other row uses it and it still
    // exists.
    const left = moved.filter(({ old, from }) => {
      return !copied.has(old.picture) && !named.has(old.picture, old.path) && existsSync(from)
    })
    // The database hears of the files before they are gone, so this must stay ahead of `rm`.
    db.onFilesLeave(left.map(({ from }) => from))
    await Promise.all(left.map(({ from }) => rm(from, { force: true })))
    examined += some.length
    changed += moved.length
    task.tell({ done: examined, total, step: S.checkingPicturesProgress(examined, total) })
  }
  return { examined, changed, skipped: 0 }
}

async function renamingOf(library: Library, named: NamedFiles, old: Picture): Promise<Renaming | undefined> {
  const stored = repairable(library, old.picture)
  if (!stored) return undefined
  const present = posix.extname(stored)
  // Gives undefined if nothing needs changing. Case is ignored: a.JPG is right if the content
  // calls for `.jpg`.
  const betterFor = (file: string) => {
    const ending = pictureEnding(file)
    return ending === present.toLowerCase() ? undefined : ending
  }
  // Nearly all end here, and to ask for each of fifty thousand where it really lies would take the longest.
  const name = storedName(stored)
  // This can only rule a picture out. A mismatch is checked again on the file that `find` returns.
  if (name && !betterFor(join(library.db.imageFolder, name))) return undefined
  const from = await library.files.find(stored)
  const ending = from && betterFor(from)
  if (!ending) return undefined
  // For image/a.jpg, 11 characters less 4 leave image/a, and `.png` makes it image/a.png. A path
  // without an ending just gains one.
  const next = stored.slice(0, stored.length - present.length) + ending
  const to = await library.files.resolve(next)
  // An identical file may already have the new name, for example after an interrupted run, and
  // doesn't block the renaming.
  if (existsSync(to) && !(await isCopyOf(from, to))) return undefined
  // The claim comes last, so that pictures rejected above don't reserve a name.
  return named.claim(next) ? { old, next, from, to } : undefined
}

function write(db: AppDb, named: NamedFiles, { old, next, to }: Renaming): boolean {
  const { path, picture, isStill } = old
  // A film's own file keeps its name, so only a photo's row gets a new path. False makes
  // `moveFiles` remove the file it created.
  if (!isStill && !giveFile(db, path, fileAt(to, next))) return false
  // A photo can also serve as a still, in which case the rows that show it must change too.
  if (!named.isStill(picture)) return true
  // Just later than before: whatever a person has changed elsewhere since wins.
  const renaming = `UPDATE diary_media SET thumbnail_path = ?, update_time = update_time + ${db.step}
    WHERE thumbnail_path = ?`
  // One update reaches every row with this still. The names in memory follow only if a row has
  // changed.
  if (db.run(renaming, next, picture) > 0) named.renameStill(picture, next)
  return true
}
