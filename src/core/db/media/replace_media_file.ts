import { extname } from 'node:path'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { withoutExtension } from '#common/files/without_extension.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { findMedia, mediaKeyOf } from '#common/records/media/find_media.ts'
import { withChangedExtraInfo } from '#common/records/media/with_changed_extra_info.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { currentMediaPath } from './current_media_path.ts'
import { mediaAtPath, readMedias } from './read_medias.ts'

type MediaFile = Pick<DiaryMedia, 'path'> & Partial<Pick<DiaryMedia, 'size'>>

/**
 * Replaces the file of a stored photo, for example after converting it to JPEG. Media rows are identified by their path, so the
 * photo gets a new row. It keeps its key, by which texts refer to it. Returns false if the photo is gone or the new path is
 * taken.
 */
export function replaceMediaFile(db: TableStore, from: string, file: MediaFile): boolean {
  return db.transaction(() => {
    const row = db.row(diaryMediaTable, 'WHERE path = ? AND deleted = 0', from)
    if (!row || db.get('SELECT 1 FROM diary_media WHERE path = ?', file.path)) return false
    const media = DiaryMedia.toModel(row)
    // The new row's update time is as early as possible after the last change, because changes that the user makes on another
    // device must win.
    const updateTime = (row.updateTime + db.timeStep) as Instant
    const next = withFile(media, file, mediaKeyOf(media) || nameInText(db, media))
    db.insert(diaryMediaTable, DiaryMedia.toData({ ...next, updateTime }))
    markAsReplaced(db, media, file.path)
    return true
  })
}

export const withFile = (
  media: DiaryMedia,
  { path, size = media.size }: MediaFile,
  key: string,
): DiaryMedia => ({
  ...withChangedExtraInfo(media, { name: key }),
  path,
  size,
  name: withoutExtension(media.name) + extname(path),
})

/**
 * Marks the media row of a photo as replaced by the row with the path `next`. Other devices then find the photo at its new path
 * (`current_media_path.ts`), and the clean-up of unused files reads the time of the replacement. Any later write to the old row
 * removes the mark and this time.
 */
export function markAsReplaced(
  db: TableStore,
  { path, extraInfo, updateTime }: DiaryMedia,
  next: string,
): void {
  // Two devices may have given the photo the same new path. Marking a row as replaced by itself would delete the photo on both.
  if (next === path) return
  const news = { nextPath: next, nextPathTime: now() }
  const extra = JSON.stringify({ ...(extraInfo && DiaryMediaExtra.toJson(extraInfo)), ...news })
  db.update(
    diaryMediaTable,
    { deleted: true, calendarDate: 0 as CalendarDay, extra, updateTime },
    'path = ?',
    path,
  )
}

/**
 * Returns the name by which the entry's text refers to a photo. Some texts contain only a file name without its folder. It then
 * means the entry's first photo with that file name.
 */
function nameInText(db: TableStore, { path, diary }: DiaryMedia): string {
  const name = fileNameOf(path)
  if (name === path || !diary) return path
  const written = JSON.stringify(path).slice(1, -1)
  const isWhole = db.get('SELECT 1 FROM vomo_diary_piece WHERE id = ? AND instr(event, ?)', diary, written)
  const meant = isWhole ? undefined : findMedia(readMedias(db, 'diary', [{ id: diary }]), name)
  return meant?.path === path ? name : path
}

/**
 * Returns the media with the path of its current file. The editor may still have the path of a file that was replaced while the
 * entry was open, and an undo may bring such a path back.
 */
export function withCurrentFile(db: TableStore, media: DiaryMedia): DiaryMedia {
  const path = currentMediaPath(db, media.path)
  const next = path === media.path ? undefined : mediaAtPath(db, path)
  return next ? withFile(media, next, mediaKeyOf(media) || mediaKeyOf(next)) : media
}
