import type { Row, Table } from '#common/tables/table.ts'
import { isOneOf } from '#core/db/entries/entry_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'

/** The rows of the other diary that are new here, or later than ours by one of the times. */
export function newerRows<T extends Table>(
  here: TableStore,
  there: TableStore,
  table: T,
  times: readonly string[] = ['update_time'],
): Row<T>[] {
  // Whole rows are read of those only that are needed: nearly all are known on both sides.
  const stamps = `SELECT "${table.key}", ${times} FROM "${table.sqlName}"`
  const read = (db: TableStore) => db.all<Record<string, unknown>>(stamps).map((row) => Object.values(row))
  const known = new Map(read(here).map(([key, ...ours]) => [key, ours]))
  const newer = read(there).flatMap(([key, ...theirs]) => {
    const ours = known.get(key)
    return !ours || theirs.some((time, at) => Number(time) > Number(ours[at])) ? [key] : []
  })
  return there.rows(table, `WHERE "${table.key}" ${isOneOf}`, JSON.stringify(newer))
}
