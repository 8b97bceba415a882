import type { Comment } from '#common/records/comments/comment.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { now } from '#common/time/clock.ts'
import type { SqlValue } from '#core/db/connection.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { isOneOf } from './entry_conditions.ts'

const isGone = 'deleted = 1 AND deleted_time > 0'
const words = ['event', 'thought', 'location', 'extra']

/**
 * Of an entry that is deleted for good only the row stays, by which other devices learn of it. `which` selects ids; those
 * of other entries among them keep their words.
 */
export function forgetWords(db: TableStore, which: string, ...values: SqlValue[]): void {
  const gone = `SELECT id FROM main.vomo_diary_piece WHERE ${isGone} AND id IN (${which})`
  const ids = db.all<{ id: string }>(gone, ...values).map(({ id }) => id)
  if (ids.length === 0) return
  const all = JSON.stringify(ids)
  const remarks = `SELECT id FROM main.vomo_diary_comment WHERE diary ${isOneOf}`
  for (const notes of ['diary_known_text', 'diary_entry_history']) {
    db.run(`DELETE FROM main.${notes} WHERE id ${isOneOf} OR id IN (${remarks})`, all, all)
  }
  db.run(`UPDATE main.vomo_diary_comment SET comment = '' WHERE diary ${isOneOf}`, all)
  db.run(`UPDATE main.vomo_diary_piece SET ${words.map((name) => `${name} = ''`)} WHERE id ${isOneOf}`, all)
}

/**
 * Goes before two diaries are joined. What one has forgotten the other may still know, and may have the later word: then
 * the entry comes back whole.
 */
export function recallFromEachOther(db: TableStore): void {
  for (const [own, other] of [
    ['main', 'there'],
    ['there', 'main'],
  ]) {
    const forgotten = `SELECT id FROM ${own}.vomo_diary_piece WHERE ${isGone} AND event = ''`
    db.run(
      `UPDATE ${own}.vomo_diary_comment AS ours SET comment = theirs.comment FROM ${other}.vomo_diary_comment AS theirs
       WHERE theirs.id = ours.id AND ours.comment = '' AND ours.diary IN (${forgotten})`,
    )
    db.run(
      `UPDATE ${own}.vomo_diary_piece AS ours SET ${words.map((name) => `${name} = theirs.${name}`)}
       FROM ${other}.vomo_diary_piece AS theirs WHERE theirs.id = ours.id AND ours.id IN (${forgotten})`,
    )
  }
}

interface Brought extends Pick<Diary, 'event'> {
  readonly comments?: readonly Pick<Comment, 'id' | 'comment'>[]
}

/**
 * Somebody brings an entry back that was deleted for good: a page on which it was still open, or an archive. From
 * here on it lies in the recycle bin again. Comments that don't come along stay deleted. Answers whether it was gone.
 */
export function recallWords(db: TableStore, id: string, { event, comments = [] }: Brought): boolean {
  if (!db.get(`SELECT 1 FROM vomo_diary_piece WHERE id = ? AND ${isGone}`, id)) return false
  db.run('UPDATE vomo_diary_piece SET event = ?, deleted_time = 0 WHERE id = ?', event, id)
  for (const { id: own, comment } of comments) {
    db.run('UPDATE vomo_diary_comment SET comment = ? WHERE id = ? AND diary = ?', comment, own, id)
  }
  const brought = JSON.stringify(comments.map((comment) => comment.id))
  const changes = { deleted: true, updateTime: now() }
  db.update(diaryComment, changes, `diary = ? AND NOT id ${isOneOf}`, id, brought)
  return true
}
