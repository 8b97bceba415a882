import type { Comment } from '#common/records/comments/comment.ts'
import type { DiaryCommentCompanion, DiaryCommentData } from '#common/tables/diary_comment.ts'

/** What the person added to entries later. Unless a call says otherwise, it answers what is not deleted. */
export interface DiaryCommentDao {
  queryCommentsByDiaries(diaryIds: readonly string[]): DiaryCommentData[]
  /** Comments that hold every word, in any letter case. An empty keyword finds nothing, blanks find everything. */
  queryCommentsByKeyword(keyword: string): DiaryCommentData[]
  queryAllComments(): DiaryCommentData[]
  /** Deleted ones too. */
  queryAllComment(): DiaryCommentData[]

  /**
   * Saves a comment with its media and counts it in its entry, all or nothing, and answers it as it is now stored. The
   * media that it had when it was opened and has no more are deleted.
   */
  saveComment(comment: Comment, opened: Comment | null): Comment
  deleteComment(id: string): void
  /** Fails when there is a comment with this id. */
  addComment(comment: DiaryCommentCompanion): void
  /** Writes the rows over whatever is stored; columns that they leave out stay. */
  addAll(comments: readonly DiaryCommentCompanion[]): void
  /** Answers whether there was a comment to replace. */
  updateComment(comment: DiaryCommentData): boolean
}
