import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryMapper } from '#common/records/entries/diary_mapper.ts'
import type { ExportSelection } from '#common/records/export/export_options.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { hasTag, type SqlCondition } from '#core/db/entries/entry_conditions.ts'

/** Number of entries that an export reads in one query. More would block the process for too long. */
const batchSize = 100

/**
 * Returns the SQL condition for the entries to export. Unlike in a search, an end date before the start date selects nothing,
 * and 0 stands for 1 January 1970, not for a missing date.
 */
function exportCondition({ startDate, endDate, filterTagIds }: ExportSelection): SqlCondition {
  const [sql, ...values] = filterTagIds.length > 0 ? hasTag(filterTagIds) : (['true'] as const)
  return [`deleted = 0 AND date BETWEEN ? AND ? AND ${sql}`, startDate, endDate, ...values]
}

export function countEntriesToExport(db: AppDb, wanted: ExportSelection): number {
  const [sql, ...values] = exportCondition(wanted)
  return (
    db.get<{ count: number }>(`SELECT count(*) AS count FROM vomo_diary_piece WHERE ${sql}`, ...values)
      ?.count ?? 0
  )
}

/** Returns the ids of the entries to export, ordered by the times that the user sees. */
export function findIdsToExport(db: AppDb, wanted: ExportSelection): string[] {
  const [sql, ...values] = exportCondition(wanted)
  const entries = db.all<Pick<Diary, 'id' | 'date' | 'time'>>(
    `SELECT id, date, time FROM vomo_diary_piece WHERE ${sql} ORDER BY id`,
    ...values,
  )
  const times = new Map(entries.map((entry) => [entry.id, DiaryMapper.datetime(entry)]))
  const direction = wanted.orderDesc ? -1 : 1
  const ids = [...times.keys()]
  return ids.sort((a, b) => direction * ((times.get(a) ?? 0) - (times.get(b) ?? 0)))
}

/** Yields the complete entries with these ids. They are read in batches. Entries that were deleted meanwhile are left out. */
export function* readEntriesInBatches(db: AppDb, ids: readonly string[]): Iterable<Diary> {
  for (let from = 0; from < ids.length; from += batchSize) {
    const batch = ids.slice(from, from + batchSize)
    const diaries = new Map(db.diaryPieceDao.queryDiariesByIds(batch).map((diary) => [diary.id, diary]))
    for (const id of batch) {
      const diary = diaries.get(id)
      if (diary) yield diary
    }
  }
}
