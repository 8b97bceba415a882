/*
 * Writes one place to many entries in a single transaction. Each entry's `extra` is read first,
 * because only its `location` key is replaced.
 */
import { DiaryExtra } from '#common/records/entries/place_and_unknown_fields.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import type { Instant } from '#common/time/instant.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { inJsonArray } from './entry_conditions.ts'
import type { NamedPlace } from './entry_dao_api.ts'

/** Sets the place of several entries. Other data in their `extra` column stays. */
export function setPlaceOfEntries(
  db: TableStore,
  ids: readonly string[],
  { location, extra }: NamedPlace,
  updateTime: Instant,
): number {
  return db.transaction(() => {
    const diaries = db.all<{ readonly id: string; readonly extra: string }>(
      `SELECT id, extra FROM vomo_diary_piece WHERE deleted = 0 AND id ${inJsonArray}`,
      JSON.stringify(ids),
    )
    for (const { id, extra: before } of diaries) {
      // The spread comes first, so the new `location` wins over one that the entry already has.
      const next = DiaryExtra.toDbJson({ ...DiaryExtra.fromDbJson(before), location: extra })
      db.update(diaryPiece, { location, extra: next, updateTime }, 'id = ?', id)
    }
    // Ids of deleted or unknown entries find no row, so they don't count.
    return diaries.length
  })
}
