import type { Comment } from '#common/records/comments/comment.ts'

/** What the person added to entries later. Entries bring their comments along when they are read. */
export interface DiaryCommentDao {
  /**
   * Saves a comment with its media and counts it in its entry, all or nothing, and answers it as it is now stored. A new
   * one gets its id here if it has none. The media that it had when it was opened and has no more are deleted.
   */
  saveComment(comment: Comment, opened: Comment | null): Comment
  deleteComment(id: string): void
}
