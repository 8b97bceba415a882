import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import type { Millis } from '#common/time/millis.ts'
import type { SqlValue } from '#core/db/connection.ts'
import { clearConflictingCovers } from '#core/db/media/set_cover.ts'
import { nextUpdateTime } from '#core/db/next_update_time.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { countMediasAndComments } from './count_medias_and_comments.ts'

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
  const last = db.get<{ time: Millis }>(lastChange, id, id, id, id)?.time
  const changes = { deleted: to !== 'home', updateTime: nextUpdateTime(db, last, time) }

  if (to === 'home') clearConflictingCovers(db, id)
  updateBelongings(db, id, changes, 'deleted = ? AND (? OR update_time = ?)', !goesIn, goesIn, entry.wentIn)
  // A tag that was taken off the entry is deleted on its own side, too.
  const rel = { diaryDeleted: changes.deleted, diaryDeletedTime: changes.updateTime }
  db.update(diaryPieceTagRel, rel, 'piece_id = ? AND diary_deleted = ? AND tag_deleted = 0', id, !goesIn)
  const deletedTime = to === 'gone' ? time : (0 as Millis)
  // Another device may have added to it while it lay there.
  const counts = to === 'home' ? countMediasAndComments(db, id) : {}
  return db.update(diaryPiece, { ...changes, ...counts, deletedTime }, 'id = ?', id) > 0
}

/** Changes what fits among the photos and comments of an entry and the photos of these. */
export function updateBelongings(
  db: TableStore,
  id: string,
  changes: { readonly deleted: boolean; readonly updateTime: Millis },
  where: string,
  ...values: SqlValue[]
): void {
  db.update(diaryMediaTable, changes, `diary = ? AND ${where}`, id, ...values)
  db.update(diaryMediaTable, changes, `${isOfComment} AND ${where}`, id, ...values)
  db.update(diaryComment, changes, `diary = ? AND ${where}`, id, ...values)
}
