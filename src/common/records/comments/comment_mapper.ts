/*
 * Converts comments between table rows and records, parsing `extra` on the way in and writing it
 * as text on the way out.
 */
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { DiaryCommentData } from '#common/tables/comment_table.ts'
import { Comment } from './comment.ts'
import { CommentExtra } from './unknown_comment_fields.ts'

export const CommentPieceDataMapper = {
  // Media aren't part of the row, so the caller must pass them, or the comment has none.
  toModel: (row: DiaryCommentData, medias: readonly DiaryMedia[] = []): Comment =>
    Comment.of({ ...row, image: row.image ?? '', extra: CommentExtra.fromDbJson(row.extra), medias }),
}

export const CommentMapper = {
  toData: ({ extra, medias, ...columns }: Comment): DiaryCommentData => ({
    ...columns,
    extra: CommentExtra.toDbJson(extra),
  }),
}
