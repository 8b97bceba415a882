import type { Comment } from '#common/records/comments/comment.ts'

/** Methods for the comments that the user adds to entries. They are read together with their entries. */
export interface DiaryCommentDao {
  /**
   * Saves a comment and its media in one transaction, updates the entry's number of comments, and returns the stored comment. A
   * new comment without an id gets one. `opened` is the comment as the editor opened it. Media of `opened` that `comment` no
   * longer has are deleted.
   */
  saveComment(comment: Comment, opened: Comment | null): Comment
  deleteComment(id: string): void
}
