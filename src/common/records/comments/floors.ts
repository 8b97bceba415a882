import type { Comment } from './comment.ts'

export interface Floor {
  readonly comment: Comment
  /** The oldest comment is the first. */
  readonly floor: number
}

/** An entry's comments in the order of their times, or against it. Each keeps its number in both. */
export function floorsOf(comments: readonly Comment[], oldestFirst: boolean): readonly Floor[] {
  const floors = comments
    .toSorted((a, b) => a.createTime - b.createTime || (a.id < b.id ? -1 : 1))
    .map((comment, index) => ({ comment, floor: index + 1 }))
  return oldestFirst ? floors : floors.toReversed()
}
