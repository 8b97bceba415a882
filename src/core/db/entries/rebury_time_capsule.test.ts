/*
 * Checks that each burial of a time capsule moves its date, adds a comment with the next number,
 * and returns the entry as it is stored afterwards. A deleted capsule must stay untouched.
 */
import { expect, test } from 'vitest'
import { Comment } from '#common/records/comments/comment.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { bodyOf, rowOf, testDiary } from '#core/db/test_diary.ts'

const on = (year: number) => ({ date: CalendarDay.of(year, 1, 1), time: Date.UTC(year, 0, 1, 8) as Instant })
const comment = (id: string, diary: string) =>
  Comment.of({ id, diary, comment: id, image: '', createTime: 1 as Instant, updateTime: 1 as Instant })

test('counts how often a capsule was buried, and keeps text that was saved meanwhile', async () => {
  const db = await testDiary({ diaries: [rowOf.diary('capsule', { isCapsule: true })] })
  const { reburyCapsule, changeDiary } = db.diaryPieceDao
  reburyCapsule('capsule', on(2030), comment('first', 'capsule'))
  changeDiary('capsule', { event: bodyOf('Dear me') })

  // Passes only the date and time, so the text saved since the first burial has to survive. The
  // count is the highest stored one plus 1, here 1 + 1 = 2.
  const buried = reburyCapsule('capsule', on(2031), comment('second', 'capsule'))
  expect(buried).toMatchObject({ ...on(2031), event: bodyOf('Dear me'), isCapsule: true, thoughtCount: 2 })
  expect(buried?.comments.map(({ id, capsuleCount }) => [id, capsuleCount])).toEqual([
    ['first', 1],
    ['second', 2],
  ])
})

test('does not bury a deleted capsule', async () => {
  const db = await testDiary({ diaries: [rowOf.diary('capsule', { isCapsule: true, deleted: true })] })
  expect(db.diaryPieceDao.reburyCapsule('capsule', on(2030), comment('first', 'capsule'))).toBeNull()
  // The null result alone would not show that no comment was left behind.
  expect(db.all('SELECT id FROM vomo_diary_comment')).toEqual([])
})
