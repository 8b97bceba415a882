import type { Comment } from './comment.ts'

export interface NumberedComment {
  readonly comment: Comment
  /** Number that is shown with the comment. The oldest comment of an entry has 1. */
  readonly floor: number
}

/**
 * Numbers an entry's comments by their times and returns them oldest first or newest first. A comment has the same number in
 * both orders.
 */
export function numberComments(
  comments: readonly Comment[],
  oldestFirst: boolean,
): readonly NumberedComment[] {
  const numbered = comments
    .toSorted((a, b) => a.createTime - b.createTime || (a.id < b.id ? -1 : 1))
    .map((comment, index) => ({ comment, floor: index + 1 }))
  return oldestFirst ? numbered : numbered.toReversed()
}
