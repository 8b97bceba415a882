import { mergePlainTexts } from '#common/body/concurrent_edits/merge_bodies.ts'
import { CommentMapper } from '#common/records/comments/comment_mapper.ts'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { now } from '#common/time/clock.ts'
import { saveMedias } from '#core/db/media/save_medias.ts'
import { markNeverShared } from '#core/db/merge/last_shared_texts.ts'
import { newId } from '#core/db/new_id.ts'
import { nextUpdateTime } from '#core/db/next_update_time.ts'
import type { TableStore } from '#core/db/table_store.ts'
import type { DiaryCommentDao } from './comment_dao_api.ts'

export function createCommentDao(db: TableStore): DiaryCommentDao {
  /**
   * Updates the entry's number of comments and its update time, so that other devices copy both. A deleted entry keeps its
   * update time, because restoring the entry relies on it (`set_deletion_state.ts`).
   */
  function updateCommentCount(diaryId: string): void {
    const comments = db.all('SELECT id FROM vomo_diary_comment WHERE diary = ? AND deleted = 0', diaryId)
    const changes = { thoughtCount: comments.length, updateTime: now() }
    const hasWrongCount = 'id = ? AND deleted = 0 AND thought_count <> ?'
    db.update(diaryPiece, changes, hasWrongCount, diaryId, comments.length)
  }

  return {
    saveComment: (comment, opened) =>
      db.transaction(() => {
        const id = comment.id || newId()
        const stored = db.row(diaryComment, 'WHERE id = ?', id)
        const updateTime = nextUpdateTime(db, stored?.updateTime)
        const owner = { diary: null, comment: id }
        const medias = saveMedias(db, owner, comment.medias, opened?.medias ?? [], updateTime)
        const text =
          stored && opened
            ? mergePlainTexts(opened.comment, comment.comment, stored.comment)
            : comment.comment
        // A NUL character in a stored text marks a lost disk sector (`integrity_check_worker.js`), so it must not come from the
        // user.
        const saved = {
          ...comment,
          comment: text.replaceAll('\0', ''),
          id,
          medias,
          mediaCount: medias.length,
          updateTime,
        }
        db.upsert(diaryComment, CommentMapper.toData(saved))
        if (!stored) markNeverShared(db, id)
        updateCommentCount(comment.diary)
        return saved
      }),

    deleteComment: (id) =>
      db.transaction(() => {
        const comment = db.row(diaryComment, 'WHERE id = ? AND deleted = 0', id)
        if (!comment) return
        db.update(diaryComment, { deleted: true, updateTime: now() }, 'id = ?', id)
        updateCommentCount(comment.diary)
      }),
  }
}
