import { diaryComment } from '../../common/tables/diary_comment.ts'
import { diaryMediaTable } from '../../common/tables/diary_media_table.ts'
import { diaryPiece } from '../../common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '../../common/tables/diary_piece_tag_rel.ts'
import type { Millis } from '../../common/time/millis.ts'
import type { TableStore } from './table_store.ts'

/**
 * Puts an entry into the recycle bin with all that belongs to it, or takes it out again. Everything that goes in
 * together bears one time, and by that time it comes out together: a photo that the person had removed before stays
 * removed.
 */
export function markDiaryDeleted(db: TableStore, id: string, deleted: boolean, time: Millis): void {
  const entry = db.row(diaryPiece, 'WHERE id = ? AND deleted = ?', id, !deleted)
  if (!entry) return
  // Other devices follow the later time, also where this one's clock runs behind.
  const updateTime = Math.max(time, entry.updateTime + 1) as Millis
  const changes = { deleted, updateTime }
  const concerned = 'deleted = ? AND (? OR update_time = ?)'
  const values = [!deleted, deleted, entry.updateTime]

  db.update(diaryMediaTable, changes, `diary = ? AND ${concerned}`, id, ...values)
  db.update(
    diaryMediaTable,
    changes,
    `comment IN (SELECT id FROM vomo_diary_comment WHERE diary = ?) AND ${concerned}`,
    id,
    ...values,
  )
  db.update(diaryComment, changes, `diary = ? AND ${concerned}`, id, ...values)
  db.update(
    diaryPieceTagRel,
    { diaryDeleted: deleted, diaryDeletedTime: updateTime },
    'piece_id = ? AND diary_deleted = ? AND (? OR diary_deleted_time = ?)',
    id,
    ...values,
  )
  db.update(diaryPiece, changes, 'id = ?', id)
}
