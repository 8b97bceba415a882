import { readdir, rm, stat } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { pathToMediaType } from '#common/records/media/path_to_media_type.ts'
import { machineTime } from '#common/time/clock.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'

/** What has just come may be on its way into an entry. */
const hour = 3_600_000

/** Of all media that entries and comments have, also those in the recycle bin. */
const used = `
  SELECT path, thumbnail_path AS thumbnail FROM diary_media
  LEFT JOIN vomo_diary_comment AS remark ON remark.id = diary_media.comment
  LEFT JOIN vomo_diary_piece AS entry ON entry.id = coalesce(nullif(diary_media.diary, ''), remark.diary)
  WHERE diary_media.deleted = 0 OR (entry.deleted = 1 AND ifnull(entry.deleted_time, 0) = 0)`

const deleted = 'SELECT path, thumbnail_path AS thumbnail FROM diary_media WHERE deleted = 1'

/** Files of the image folder that nobody has. What the diary itself keeps there lies in folders below it. */
export async function unusedFiles(db: AppDb): Promise<DiaryMedia[]> {
  const names = namesOf(db, used)
  const files: DiaryMedia[] = []
  for (const entry of await readdir(db.imageFolder, { withFileTypes: true })) {
    const { name } = entry
    if (!entry.isFile() || name.startsWith('.') || names.has(name)) continue
    const found = await stat(join(db.imageFolder, name)).catch(() => undefined)
    if (!found || machineTime() - found.ctimeMs < hour) continue
    const fileCreateTime = Math.trunc(found.mtimeMs) as Millis
    files.push(
      DiaryMedia.of({ name, path: name, mediaType: pathToMediaType(name), size: found.size, fileCreateTime }),
    )
  }
  return files.sort((a, b) => b.fileCreateTime - a.fileCreateTime)
}

export async function deleteUnused(db: AppDb, isMeant: (name: string) => boolean): Promise<void> {
  for (const { path } of await unusedFiles(db)) {
    if (isMeant(path)) await rm(join(db.imageFolder, path), { force: true })
  }
}

/** What was in an entry once, and is in none now. */
export async function deleteNoUsedImage(db: AppDb): Promise<void> {
  const names = namesOf(db, deleted)
  await deleteUnused(db, (name) => names.has(name))
}

/** Rows of other devices may name their files with the way there. */
function namesOf(db: AppDb, query: string): ReadonlySet<string> {
  const rows = db.all<{ readonly path: string; readonly thumbnail: string | null }>(query)
  return new Set(
    rows
      .flatMap(({ path, thumbnail }) => [path, thumbnail ?? ''])
      .map((path) => basename(path.replaceAll('\\', '/'))),
  )
}
