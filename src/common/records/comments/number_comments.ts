import type { Comment } from './comment.ts'

export interface NumberedComment {
  readonly comment: Comment
  /** Number that is shown for the comment: 1 for the oldest one. */
  readonly floor: number
}

/**
 * Numbers an entry's comments by their times and returns them oldest or newest first. The numbers are the same in both orders.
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
