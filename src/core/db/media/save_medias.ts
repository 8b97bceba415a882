import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { withExtra } from '#common/records/media/with_extra.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { withCurrentFile } from './replace_file.ts'
import { belongsTo, type MediaOwner, uniquePath } from './unique_path.ts'

/** Stores the media of an entry or a comment in their order, and deletes what it had when it was opened and lost. */
export function saveMedias(
  db: TableStore,
  owner: MediaOwner,
  sent: readonly DiaryMedia[],
  known: readonly DiaryMedia[],
  updateTime: Millis,
): DiaryMedia[] {
  const [medias, opened] = [sent, known].map((all) => all.map((media) => withCurrentFile(db, media))) as [
    DiaryMedia[],
    DiaryMedia[],
  ]
  const paths = new Set<string>()
  const isInOrder = isDeepEqual(pathsOf(medias), pathsOf(opened))
  let last = 0
  const saved = medias.map((media, position) => {
    const path = uniquePath(db, media.path, owner, paths)
    paths.add(path)
    const createTime = isInOrder && media.createTime ? media.createTime : timeBehind(last, media, updateTime)
    last = createTime
    const next = { ...withKey(media, path), ...owner, path, position, createTime, deleted: false }
    return isUntouched(db, next, opened) ? next : { ...next, updateTime }
  })
  for (const { path } of opened) {
    if (paths.has(path)) continue
    const isLost = `path = ? AND ${belongsTo}`
    const changes = { deleted: true, calendarDate: 0 as DayMs, updateTime }
    db.update(diaryMediaTable, changes, isLost, path, owner.diary, owner.comment)
  }
  const changed = saved.filter((media) => media.updateTime === updateTime)
  for (const { calendarDate, ...row } of changed.map(DiaryMedia.toData)) {
    // A photo that was cut out and is put in again is the calendar's picture again, unless another one is by now.
    const isFree =
      calendarDate !== 0 &&
      !db.get('SELECT 1 FROM diary_media WHERE calendar_date = ? AND deleted = 0', calendarDate)
    const next = isFree ? { ...row, calendarDate } : row
    if (db.update(diaryMediaTable, next, 'path = ?', row.path) === 0) db.insert(diaryMediaTable, next)
  }
  return saved
}

const pathsOf = (medias: readonly DiaryMedia[]) => medias.map(({ path }) => path)

/** Other versions show media by the time at which they were written, so that follows their order. */
function timeBehind(last: number, { createTime }: DiaryMedia, now: Millis): Millis {
  return Math.max(last + 1, createTime || now) as Millis
}

/** Whether nobody has changed a media here since the entry was opened. A new name that it got elsewhere meanwhile stays. */
function isUntouched(db: TableStore, media: DiaryMedia, opened: readonly DiaryMedia[]): boolean {
  if (!opened.some((before) => isDeepEqual(before, media))) return false
  return db.get('SELECT 1 FROM diary_media WHERE path = ? AND deleted = 0', media.path) !== undefined
}

/** A text names its pictures by their keys, and by their paths where they have none. */
function withKey(media: DiaryMedia, path: string): DiaryMedia {
  if (path === media.path || media.extraInfo?.name) return media
  return withExtra(media, { name: media.path })
}
