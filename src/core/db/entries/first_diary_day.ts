import type { DayMs } from '#common/time/day_ms.ts'
import type { TableStore } from '#core/db/table_store.ts'

/** The earliest day with an entry, or null while there is none. */
export function firstDiaryDay(db: TableStore): DayMs | null {
  return (
    db.get<{ day: DayMs | null }>('SELECT min(date) AS day FROM vomo_diary_piece WHERE deleted = 0')?.day ??
    null
  )
}
