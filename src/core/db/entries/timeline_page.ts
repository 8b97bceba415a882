import type { Diary } from '#common/records/entries/diary.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { TableStore } from '#core/db/table_store.ts'
import type { TimelinePlace } from './diary_piece_dao_api.ts'
import { queryDiaries } from './query_diaries.ts'

const pageSize = 50

/**
 * A page goes on behind the last entry of the one before, not at its day: a day can have hundreds of entries, and new
 * ones come while somebody scrolls.
 */
export function timelinePage(db: TableStore, from: DayMs | 0 | TimelinePlace, toPast: boolean): Diary[] {
  const [order, beyond] = toPast ? (['DESC', '<'] as const) : (['ASC', '>'] as const)
  const rest = `ORDER BY date ${order}, time ${order}, id ${order} LIMIT ${pageSize}`
  if (typeof from === 'object') {
    const { date, time, id } = from
    // The first half is there for the index of the days.
    const isBeyond = `date ${beyond}= ? AND (date, time, id) ${beyond} (?, ?, ?)`
    return queryDiaries(db, `WHERE deleted = 0 AND ${isBeyond} ${rest}`, date, date, time, id)
  }
  const day = from || (toPast ? TimeHelper.getUtcDate() : Number.MIN_SAFE_INTEGER)
  return queryDiaries(db, `WHERE deleted = 0 AND date ${beyond}= ? ${rest}`, day)
}
