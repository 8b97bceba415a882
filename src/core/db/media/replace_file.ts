import { extname } from 'node:path'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { withoutExtension } from '#common/files/without_extension.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { findMedia, mediaKeyOf } from '#common/records/media/find_media.ts'
import { withExtra } from '#common/records/media/with_extra.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { now } from '#common/time/clock.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { currentPath } from './current_path.ts'
import { mediaAt, readMedias } from './read_medias.ts'

type MediaFile = Pick<DiaryMedia, 'path'> & Partial<Pick<DiaryMedia, 'size'>>

/**
 * Gives a stored photo another file, as one that has become a JPEG. Rows are known by their paths, so it gets another row
 * too; texts find it by the key that it had. Answers whether the photo was still there, and the new path free.
 */
export function replaceFile(db: TableStore, from: string, file: MediaFile): boolean {
  return db.transaction(() => {
    const row = db.row(diaryMediaTable, 'WHERE path = ? AND deleted = 0', from)
    if (!row || db.get('SELECT 1 FROM diary_media WHERE path = ?', file.path)) return false
    const media = DiaryMedia.toModel(row)
    // Just later than before: whatever a person has changed elsewhere since wins.
    const updateTime = (row.updateTime + db.step) as Millis
    const next = withFile(media, file, mediaKeyOf(media) || nameInText(db, media))
    db.insert(diaryMediaTable, DiaryMedia.toData({ ...next, updateTime }))
    markAsMoved(db, media, file.path)
    return true
  })
}

export const withFile = (
  media: DiaryMedia,
  { path, size = media.size }: MediaFile,
  key: string,
): DiaryMedia => ({
  ...withExtra(media, { name: key }),
  path,
  size,
  name: withoutExtension(media.name) + extname(path),
})

/**
 * The old row tells other devices where the photo is now (`current_path.ts`), and the clean-up how long it has been there.
 * Whoever writes the row anew leaves both out.
 */
export function markAsMoved(db: TableStore, { path, extraInfo, updateTime }: DiaryMedia, next: string): void {
  // It is there already, as where two devices have led it to the same name: else it would be gone from both.
  if (next === path) return
  const news = { nextPath: next, nextPathTime: now() }
  const extra = JSON.stringify({ ...(extraInfo && DiaryMediaExtra.toJson(extraInfo)), ...news })
  db.update(diaryMediaTable, { deleted: true, calendarDate: 0 as DayMs, extra, updateTime }, 'path = ?', path)
}

/** Some texts name a file without its folder, and mean the first one of that name. */
function nameInText(db: TableStore, { path, diary }: DiaryMedia): string {
  const name = fileNameOf(path)
  if (name === path || !diary) return path
  const written = JSON.stringify(path).slice(1, -1)
  const isWhole = db.get('SELECT 1 FROM vomo_diary_piece WHERE id = ? AND instr(event, ?)', diary, written)
  const meant = isWhole ? undefined : findMedia(readMedias(db, 'diary', [{ id: diary }]), name)
  return meant?.path === path ? name : path
}

/**
 * The media with the file that it has by now: a page that was open may know it by the one before. So does an undo, which
 * brings it back after both were taken off.
 */
export function withCurrentFile(db: TableStore, media: DiaryMedia): DiaryMedia {
  const path = currentPath(db, media.path)
  const next = path === media.path ? undefined : mediaAt(db, path)
  return next ? withFile(media, next, mediaKeyOf(media) || mediaKeyOf(next)) : media
}
