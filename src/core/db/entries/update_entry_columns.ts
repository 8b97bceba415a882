/*
 * Changes one entry only while its text is still the one that the caller read, and returns the
 * entry as stored afterwards.
 */
import type { Diary, DiaryChanges } from '#common/records/entries/diary.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { now } from '#common/time/clock.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { queryDiaries } from './query_diaries.ts'

/** See `DiaryPieceDao.changeDiary`. */
export function updateEntryColumns(
  db: TableStore,
  id: string,
  changes: DiaryChanges,
  readText: string | null,
): Diary | null {
  return db.transaction(() => {
    // If `readText` is null, `event` is compared with itself, so a changed text doesn't stop the
    // update.
    const isChanged = db.update(
      diaryPiece,
      { ...changes, updateTime: now() },
      'id = ? AND deleted = 0 AND event = ifnull(?, event)',
      id,
      readText,
    )
    return isChanged ? (queryDiaries(db, 'WHERE id = ?', id)[0] ?? null) : null
  })
}
