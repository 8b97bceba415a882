import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { DiaryMediaExt } from '#common/records/media/diary_media_mapper.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { belongsTo, type MediaOwner, ownPath } from './own_path.ts'

/** Stores the media of an entry or a comment in their order, and deletes what it had when it was opened and lost. */
export function saveMedias(
  db: AppDb,
  owner: MediaOwner,
  medias: readonly DiaryMedia[],
  opened: readonly DiaryMedia[],
  updateTime: Millis,
): DiaryMedia[] {
  const paths = new Set<string>()
  const saved = medias.map((media, position) => {
    const path = ownPath(db, media.path, owner, paths)
    paths.add(path)
    return { ...withKey(media, path), ...owner, path, position, deleted: false, updateTime }
  })
  for (const { path } of opened) {
    if (paths.has(path)) continue
    const isLost = `path = ? AND ${belongsTo}`
    const changes = { deleted: true, calendarDate: 0 as DayMs, updateTime }
    db.update(diaryMediaTable, changes, isLost, path, owner.diary, owner.comment)
  }
  for (const { calendarDate: _, ...row } of saved.map(DiaryMediaExt.toData)) {
    // The calendar may have got another picture for the day while the entry was open.
    if (db.update(diaryMediaTable, row, 'path = ?', row.path) === 0) db.insert(diaryMediaTable, row)
  }
  return saved
}

/** A text names its pictures by their keys, and by their paths where they have none. */
function withKey(media: DiaryMedia, path: string): DiaryMedia {
  if (path === media.path || media.extraInfo?.name) return media
  return { ...media, extraInfo: { ...(media.extraInfo ?? DiaryMediaExtra.of({})), name: media.path } }
}
