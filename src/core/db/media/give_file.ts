import { extname } from 'node:path'
import { nameOf } from '#common/files/name_of.ts'
import { withoutExtension } from '#common/files/without_extension.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findMedia, mediaKeyOf } from '#common/records/media/find_media.ts'
import { withExtra } from '#common/records/media/with_extra.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { laterThan } from '#core/db/later_than.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { belongsTo, type MediaOwner } from './own_path.ts'
import { readMedias } from './read_medias.ts'

type MediaFile = Pick<DiaryMedia, 'path'> & Partial<Pick<DiaryMedia, 'size'>>

/**
 * Gives a stored photo another file, as one that has become a JPEG. Rows are known by their paths, so it gets another row
 * too; texts find it by the key that it had. Answers whether the photo was still there, and the new path free.
 */
export function giveFile(db: TableStore, from: string, file: MediaFile): boolean {
  return db.transaction(() => {
    const row = db.row(diaryMediaTable, 'WHERE path = ? AND deleted = 0', from)
    if (!row || db.get('SELECT 1 FROM diary_media WHERE path = ?', file.path)) return false
    const media = DiaryMedia.toModel(row)
    const updateTime = laterThan(db, row.updateTime)
    const name = withoutExtension(media.name) + extname(file.path)
    const next = {
      ...withExtra(media, { name: mediaKeyOf(media) || nameInText(db, media) }),
      ...file,
      name,
      updateTime,
    }
    db.insert(diaryMediaTable, DiaryMedia.toData(next))
    db.update(diaryMediaTable, { deleted: true, calendarDate: 0 as DayMs, updateTime }, 'path = ?', from)
    return true
  })
}

/** Some texts name a file without its folder, and mean the first one of that name. */
function nameInText(db: TableStore, { path, diary }: DiaryMedia): string {
  const name = nameOf(path)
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
export function withFileOfNow(db: TableStore, { diary, comment }: MediaOwner, media: DiaryMedia): DiaryMedia {
  const key = mediaKeyOf(media)
  if (!key || !db.get('SELECT 1 FROM diary_media WHERE path = ? AND deleted = 1', media.path)) return media
  const file = db.get<MediaFile>(
    `SELECT path, size, name FROM diary_media
     WHERE ${belongsTo} AND json_valid(extra) AND extra ->> '$.name' = ? ORDER BY deleted, update_time DESC`,
    diary,
    comment,
    key,
  )
  return file && file.path !== media.path ? { ...media, ...file } : media
}
