import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { type DiaryPieceCompanion, diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import type { Millis } from '#common/time/millis.ts'
import { yieldCovers } from '#core/db/media/set_cover.ts'
import type { TableStore } from '#core/db/table_store.ts'

const isOfComment = 'comment IN (SELECT id FROM vomo_diary_comment WHERE diary = ?)'

/** When the last change was made to an entry or to what belongs to it. */
const lastChange = `
  SELECT max(update_time) AS time FROM (
    SELECT update_time FROM vomo_diary_piece WHERE id = ?
    UNION ALL SELECT update_time FROM vomo_diary_comment WHERE diary = ?
    UNION ALL SELECT update_time FROM diary_media WHERE diary = ?
    UNION ALL SELECT update_time FROM diary_media WHERE ${isOfComment})`

/**
 * Moves an entry with all that belongs to it out of the diary into the recycle bin, from there back home, or away for
 * good. Everything that goes in together bears one time, and by that time it comes out together: a photo that the
 * person had removed before stays removed. Answers whether there was something to move.
 */
export function moveDiary(db: TableStore, id: string, to: 'home' | 'bin' | 'gone', time: Millis): boolean {
  const goesIn = to === 'bin'
  const entry = db.get<{ wentIn: Millis }>(
    'SELECT update_time AS wentIn FROM vomo_diary_piece WHERE id = ? AND deleted = ? AND (? OR deleted_time = 0)',
    id,
    !goesIn,
    to !== 'gone',
  )
  if (!entry) return false
  // Other devices follow the later time, also where this one's clock runs behind.
  const last = db.get<{ time: Millis }>(lastChange, id, id, id, id)?.time ?? 0
  const changes = { deleted: to !== 'home', updateTime: Math.max(time, last + 1) as Millis }
  const isConcerned = 'deleted = ? AND (? OR update_time = ?)'
  const values = [!goesIn, goesIn, entry.wentIn]

  if (to === 'home') yieldCovers(db, id)
  db.update(diaryMediaTable, changes, `diary = ? AND ${isConcerned}`, id, ...values)
  db.update(diaryMediaTable, changes, `${isOfComment} AND ${isConcerned}`, id, ...values)
  db.update(diaryComment, changes, `diary = ? AND ${isConcerned}`, id, ...values)
  // A tag that was taken off the entry is deleted on its own side, too.
  const rel = { diaryDeleted: changes.deleted, diaryDeletedTime: changes.updateTime }
  db.update(diaryPieceTagRel, rel, 'piece_id = ? AND diary_deleted = ? AND tag_deleted = 0', id, !goesIn)
  const deletedTime = to === 'gone' ? time : (0 as Millis)
  return db.update(diaryPiece, { ...changes, deletedTime }, 'id = ?', id) > 0
}

/**
 * Goes before an entry is written over the stored one. That may have been deleted on one device while somebody wrote on
 * in it on another: then all that was deleted with it comes back with it.
 */
export function bringHome(db: TableStore, { id, deleted, updateTime }: DiaryPieceCompanion): void {
  if (id && deleted === false && updateTime !== undefined) moveDiary(db, id, 'home', updateTime)
}
