import type { Comment } from '#common/records/comments/comment.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { createCommentDao } from '#core/db/comments/comment_dao.ts'
import type { TableStore } from '#core/db/table_store.ts'
import type { DiaryPieceDao } from './entry_dao_api.ts'

/** Seals a time capsule again for another day. The added comment stores how many times this has happened, starting at 1. */
export function reburyTimeCapsule(
  db: TableStore,
  entries: DiaryPieceDao,
  { id, date, time }: Pick<Diary, 'id' | 'date' | 'time'>,
  comment: Comment,
): Diary | null {
  return db.transaction(() => {
    const capsule = entries.changeDiary(id, { date, time })
    if (!capsule) return null
    const times = capsule.comments.map(({ capsuleCount }) => capsuleCount)
    createCommentDao(db).saveComment({ ...comment, capsuleCount: Math.max(0, ...times) + 1 }, null)
    return entries.queryDiaryById(id)
  })
}
