import type { Comment } from '#common/records/comments/comment.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { AppDb } from '#core/db/app_db.ts'

/** Seals a time capsule anew. A comment keeps when it was and for which time, from 1 on. */
export function reburyCapsule(
  db: AppDb,
  id: string,
  { date, time }: Pick<Diary, 'date' | 'time'>,
  comment: Comment,
): Diary | null {
  return db.transaction(() => {
    const capsule = db.diaryPieceDao.changeDiary(id, { date, time })
    if (!capsule) return null
    const times = capsule.comments.map(({ capsuleCount }) => capsuleCount)
    db.diaryCommentDao.saveComment({ ...comment, capsuleCount: Math.max(0, ...times) + 1 }, null)
    return db.diaryPieceDao.queryDiaryById(id)
  })
}
