import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryMapper } from '#common/records/entries/diary_mapper.ts'
import type { ExportedEntries } from '#common/records/export/export_config.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { type Condition, hasTag } from '#core/db/entries/entry_conditions.ts'

/** Enough to read at once, and few enough that nobody waits for them. */
const atOnce = 100

/** Unlike for a search, an end that lies before the start selects nothing, and 1 January 1970 is a day like any other. */
function isWanted({ startDate, endDate, filterTagIds }: ExportedEntries): Condition {
  const [sql, ...values] = filterTagIds.length > 0 ? hasTag(filterTagIds) : (['true'] as const)
  return [`deleted = 0 AND date BETWEEN ? AND ? AND ${sql}`, startDate, endDate, ...values]
}

export function countExported(db: AppDb, wanted: ExportedEntries): number {
  const [sql, ...values] = isWanted(wanted)
  return (
    db.get<{ count: number }>(`SELECT count(*) AS count FROM vomo_diary_piece WHERE ${sql}`, ...values)
      ?.count ?? 0
  )
}

/** The ids in their order, by the moments that the person sees. */
export function exportedIds(db: AppDb, wanted: ExportedEntries): string[] {
  const [sql, ...values] = isWanted(wanted)
  const entries = db.all<Pick<Diary, 'id' | 'date' | 'time'>>(
    `SELECT id, date, time FROM vomo_diary_piece WHERE ${sql} ORDER BY id`,
    ...values,
  )
  const moments = new Map(entries.map((entry) => [entry.id, DiaryMapper.datetime(entry)]))
  const direction = wanted.orderDesc ? -1 : 1
  const ids = [...moments.keys()]
  return ids.sort((a, b) => direction * ((moments.get(a) ?? 0) - (moments.get(b) ?? 0)))
}

/** Whole entries, some at a time. What was deleted meanwhile is left out. */
export function* wholeEntries(db: AppDb, ids: readonly string[]): Iterable<Diary> {
  for (let from = 0; from < ids.length; from += atOnce) {
    const some = ids.slice(from, from + atOnce)
    const diaries = new Map(db.diaryPieceDao.queryDiariesByIds(some).map((diary) => [diary.id, diary]))
    for (const id of some) {
      const diary = diaries.get(id)
      if (diary) yield diary
    }
  }
}
