/*
 * Checks that a floor depends on time and id alone, not on the order of the input or output.
 */
import { expect, test } from 'vitest'
import type { Millis } from '#common/time/millis.ts'
import { Comment } from './comment.ts'
import { floorsOf } from './floors.ts'

test('numbers comments by age in both sort orders, also with equal times', () => {
  const said = (id: string, time: number) => {
    const at = time as Millis
    return Comment.of({ id, comment: id, diary: 'd', image: '', createTime: at, updateTime: at })
  }
  // The first two share a time, and `b` comes before `a`, so only the comparison of ids can give
  // `a2` and `b3`.
  const [a, b, c] = [said('b', 7), said('a', 7), said('c', 1)]
  const read = (comments: Comment[], oldestFirst: boolean) =>
    floorsOf(comments, oldestFirst).map(({ comment, floor }) => comment.id + floor)
  expect(read([a, b, c], true)).toEqual(['c1', 'a2', 'b3'])
  expect(read([b, c, a], false)).toEqual(['b3', 'a2', 'c1'])
})
