import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { withChangedExtraInfo } from '#common/records/media/with_changed_extra_info.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { withCurrentFile } from './replace_media_file.ts'
import { belongsToOwner, type MediaOwner, uniqueMediaPath } from './unique_media_path.ts'

/**
 * Stores the media of an entry or a comment in their order. Deletes media that the entry or comment had when the editor opened
 * it (`known`), but no longer has.
 */
export function saveMedias(
  db: TableStore,
  owner: MediaOwner,
  sent: readonly DiaryMedia[],
  known: readonly DiaryMedia[],
  updateTime: Instant,
): DiaryMedia[] {
  const [medias, opened] = [sent, known].map((all) => all.map((media) => withCurrentFile(db, media))) as [
    DiaryMedia[],
    DiaryMedia[],
  ]
  const paths = new Set<string>()
  const isInOrder = isDeepEqual(pathsOf(medias), pathsOf(opened))
  let lastTime = 0
  const saved = medias.map((media, position) => {
    const path = uniqueMediaPath(db, media.path, owner, paths)
    paths.add(path)
    // Imported photos of an entry share one time. They keep it, because merges find duplicates by it.
    const isTimeKept = isInOrder && media.createTime > 0 && media.createTime >= lastTime
    const createTime = isTimeKept ? media.createTime : nextCreateTime(lastTime, media, updateTime)
    lastTime = createTime
    const next = { ...withKey(media, path), ...owner, path, position, createTime, deleted: false }
    return isUnchanged(db, next, opened) ? next : { ...next, updateTime }
  })
  for (const { path } of opened) {
    if (paths.has(path)) continue
    const isRemoved = `path = ? AND ${belongsToOwner}`
    const changes = { deleted: true, calendarDate: 0 as CalendarDay, updateTime }
    db.update(diaryMediaTable, changes, isRemoved, path, owner.diary, owner.comment)
  }
  const changed = saved.filter((media) => media.updateTime === updateTime)
  for (const { calendarDate, ...row } of changed.map(DiaryMedia.toData)) {
    // A photo that was cut out and pasted again becomes the day's calendar cover again, unless there is a new one.
    const isCoverFree =
      calendarDate !== 0 &&
      !db.get('SELECT 1 FROM diary_media WHERE calendar_date = ? AND deleted = 0', calendarDate)
    const next = isCoverFree ? { ...row, calendarDate } : row
    if (db.update(diaryMediaTable, next, 'path = ?', row.path) === 0) db.insert(diaryMediaTable, next)
  }
  return saved
}

const pathsOf = (medias: readonly DiaryMedia[]) => medias.map(({ path }) => path)

/**
 * Returns the creation time for a media row. Other app versions sort media by creation time, so the times must increase in the
 * order of the media.
 */
function nextCreateTime(lastTime: number, { createTime }: DiaryMedia, now: Instant): Instant {
  return Math.max(lastTime + 1, createTime || now) as Instant
}

/**
 * Whether a photo or other media is unchanged since the entry was opened. Then its row isn't written, so that a change from
 * another device is kept.
 */
function isUnchanged(db: TableStore, media: DiaryMedia, opened: readonly DiaryMedia[]): boolean {
  if (!opened.some((before) => isDeepEqual(before, media))) return false
  return db.get('SELECT 1 FROM diary_media WHERE path = ? AND deleted = 0', media.path) !== undefined
}

/**
 * If a media file gets another path, keeps the old path as its key. Entry texts refer to media by key, or by path if there is
 * no key.
 */
function withKey(media: DiaryMedia, path: string): DiaryMedia {
  if (path === media.path || media.extraInfo?.name) return media
  return withChangedExtraInfo(media, { name: media.path })
}
