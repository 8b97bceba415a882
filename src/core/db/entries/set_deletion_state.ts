import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { Instant } from '#common/time/instant.ts'
import type { SqlValue } from '#core/db/connection.ts'
import { clearConflictingCovers } from '#core/db/media/set_calendar_cover.ts'
import { nextUpdateTime } from '#core/db/next_update_time.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { countMediasAndComments } from './count_medias_and_comments.ts'

const isOfComment = 'comment IN (SELECT id FROM vomo_diary_comment WHERE diary = ?)'

/** SQL for the time of the last change to an entry, its comments or its media. */
const lastChange = `
  SELECT max(update_time) AS time FROM (
    SELECT update_time FROM vomo_diary_piece WHERE id = ?
    UNION ALL SELECT update_time FROM vomo_diary_comment WHERE diary = ?
    UNION ALL SELECT update_time FROM diary_media WHERE diary = ?
    UNION ALL SELECT update_time FROM diary_media WHERE ${isOfComment})`

/**
 * Moves an entry with its media, comments and tag links into the recycle bin (`bin`), restores it (`home`), or deletes it for
 * good if it is in the recycle bin (`gone`). Returns false if the entry's current state doesn't allow this.
 *
 * All rows that are deleted together get the same update time. Restoring an entry restores exactly the rows with that time, so
 * a photo that the user had removed earlier stays removed.
 */
export function setDeletionState(
  db: TableStore,
  id: string,
  to: 'home' | 'bin' | 'gone',
  time: Instant,
): boolean {
  const isDeleting = to === 'bin'
  const entry = db.get<{ deletedAt: Instant }>(
    'SELECT update_time AS deletedAt FROM vomo_diary_piece WHERE id = ? AND deleted = ? AND (? OR deleted_time = 0)',
    id,
    !isDeleting,
    to !== 'gone',
  )
  if (!entry) return false
  // In a merge with other devices, the last write wins. So the deletion or restoration must get the latest time, even if this
  // device's clock runs behind.
  const last = db.get<{ time: Instant }>(lastChange, id, id, id, id)?.time
  const changes = { deleted: to !== 'home', updateTime: nextUpdateTime(db, last, time) }

  if (to === 'home') clearConflictingCovers(db, id)
  updateMediasAndComments(
    db,
    id,
    changes,
    'deleted = ? AND (? OR update_time = ?)',
    !isDeleting,
    isDeleting,
    entry.deletedAt,
  )
  // If the user has removed a tag from the entry, the link has `tag_deleted` set. Restoring the entry doesn't bring this tag
  // back.
  const rel = { diaryDeleted: changes.deleted, diaryDeletedTime: changes.updateTime }
  db.update(diaryPieceTagRel, rel, 'piece_id = ? AND diary_deleted = ? AND tag_deleted = 0', id, !isDeleting)
  const deletedTime = to === 'gone' ? time : (0 as Instant)
  // Count the entry's media and comments again, because a merge may have added some while the entry was in the recycle bin.
  const counts = to === 'home' ? countMediasAndComments(db, id) : {}
  return db.update(diaryPiece, { ...changes, ...counts, deletedTime }, 'id = ?', id) > 0
}

/** Applies `changes` to those media and comments of an entry that match `where`, and to matching media of its comments. */
export function updateMediasAndComments(
  db: TableStore,
  id: string,
  changes: { readonly deleted: boolean; readonly updateTime: Instant },
  where: string,
  ...values: SqlValue[]
): void {
  db.update(diaryMediaTable, changes, `diary = ? AND ${where}`, id, ...values)
  db.update(diaryMediaTable, changes, `${isOfComment} AND ${where}`, id, ...values)
  db.update(diaryComment, changes, `diary = ? AND ${where}`, id, ...values)
}
