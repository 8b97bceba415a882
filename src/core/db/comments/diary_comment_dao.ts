/*
 * Reads, searches, saves and deletes the comments of entries. Saving or deleting a comment writes
 * its row first and recounts its entry last, in the same transaction, so that the entry's stored
 * number and the rows change together. Deleting only marks the row, which is why the queries for
 * living comments filter on `deleted = 0`.
 */
import { CommentMapper } from '#common/records/comments/comment_mapper.ts'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { now } from '#common/time/clock.ts'
import { isOneOf } from '#core/db/entries/entry_conditions.ts'
import { laterThan } from '#core/db/later_than.ts'
import { saveMedias } from '#core/db/media/save_medias.ts'
import { hasWords, searchWords } from '#core/db/search/search_words.ts'
import type { TableStore } from '#core/db/table_store.ts'
import type { DiaryCommentDao } from './diary_comment_dao_api.ts'

interface CommentPlace {
  readonly id: string
  readonly diary: string
}

export function createDiaryCommentDao(db: TableStore): DiaryCommentDao {
  /** The entry has changed too, for other devices as well. One in the recycle bin keeps the time of its deletion. */
  function countComments(diaryId: string): void {
    const comments = db.all('SELECT id FROM vomo_diary_comment WHERE diary = ? AND deleted = 0', diaryId)
    const changes = { thoughtCount: comments.length, updateTime: now() }
    // An entry whose number is already right isn't written, so a comment that is merely edited
    // leaves the entry's `updateTime` alone. With 2 stored and 3 counted, 3 <> 2 lets the update
    // through.
    const isWrong = 'id = ? AND deleted = 0 AND thought_count <> ?'
    db.update(diaryPiece, changes, isWrong, diaryId, comments.length)
  }

  return {
    queryCommentsByDiaries: (diaryIds) =>
      db.rows(diaryComment, `WHERE deleted = 0 AND diary ${isOneOf}`, JSON.stringify(diaryIds)),
    queryCommentsByKeyword(keyword) {
      if (keyword === '') return []
      // The words are matched in JavaScript on three columns of the living comments. Full rows are
      // then loaded for the hits only.
      const ids = commentsWithWords(db, searchWords(keyword)).map(({ id }) => id)
      return db.rows(diaryComment, `WHERE id ${isOneOf}`, JSON.stringify(ids))
    },
    queryAllComments: () => db.rows(diaryComment, 'WHERE deleted = 0'),
    queryAllComment: () => db.rows(diaryComment),

    saveComment: (comment, opened) =>
      db.transaction(() => {
        const updateTime = laterThan(db.row(diaryComment, 'WHERE id = ?', comment.id))
        const owner = { diary: null, comment: comment.id }
        // Must come before the comment is written, because `mediaCount` is taken from the list
        // returned here.
        const medias = saveMedias(db, owner, comment.medias, opened?.medias ?? [], updateTime)
        const saved = { ...comment, medias, mediaCount: medias.length, updateTime }
        db.upsert(diaryComment, CommentMapper.toData(saved))
        countComments(comment.diary)
        return saved
      }),

    deleteComment: (id) =>
      db.transaction(() => {
        // This row tells which entry to recount. A comment that is already deleted isn't found, so
        // a second call keeps the time of the first deletion.
        const comment = db.row(diaryComment, 'WHERE id = ? AND deleted = 0', id)
        if (!comment) return
        db.update(diaryComment, { deleted: true, updateTime: now() }, 'id = ?', id)
        countComments(comment.diary)
      }),

    addComment: (comment) => db.insert(diaryComment, comment),

    addAll: (comments) =>
      db.transaction(() => {
        for (const comment of comments) db.upsert(diaryComment, comment)
      }),

    updateComment: (comment) => db.replace(diaryComment, comment),
  }
}

/** Reads no more than the search needs, since it looks through all comments. */
export function commentsWithWords(db: TableStore, words: readonly string[]): CommentPlace[] {
  return db
    .all<CommentPlace & { comment: string }>(
      'SELECT id, diary, comment FROM vomo_diary_comment WHERE deleted = 0',
    )
    .filter(({ comment }) => hasWords(comment, words))
}
