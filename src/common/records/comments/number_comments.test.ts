/*
 * Checks that `numberComments` numbers first and reverses afterwards, so that the newest comment
 * keeps the highest number in either order.
 */
import { expect, test } from 'vitest'
import type { Instant } from '#common/time/instant.ts'
import { Comment } from './comment.ts'
import { numberComments } from './number_comments.ts'

test('numbers comments by age in both sort orders, also with equal times', () => {
  const createComment = (id: string, time: number) => {
    const at = time as Instant
    return Comment.of({ id, comment: id, diary: 'd', image: '', createTime: at, updateTime: at })
  }
  const [a, b, c] = [createComment('b', 7), createComment('a', 7), createComment('c', 1)]
  const readIdsWithNumbers = (comments: Comment[], oldestFirst: boolean) =>
    numberComments(comments, oldestFirst).map(({ comment, floor }) => comment.id + floor)
  // Time 1 puts `c` first; the two comments with time 7 are then ordered by id, which gives `a` 2
  // and `b` 3.
  expect(readIdsWithNumbers([a, b, c], true)).toEqual(['c1', 'a2', 'b3'])
  expect(readIdsWithNumbers([b, c, a], false)).toEqual(['b3', 'a2', 'c1'])
})
