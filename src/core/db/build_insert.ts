import { validateIntegrity } from '#common/tables/check_required_columns.ts'
import type { Companion, Table } from '#common/tables/table.ts'
import type { SqlValue } from './connection.ts'

interface Insertion {
  readonly sql: string
  readonly values: readonly SqlValue[]
}

const sqlCache = new Map<string, string>()

/**
 * Builds the INSERT statement for a row, and its values. With a `condition`, a stored row with the same key is updated if the
 * condition holds.
 */
export function buildInsert<T extends Table>(
  verb: string,
  table: T,
  companion: Companion<T>,
  condition = '',
): Insertion {
  // Hot path: an import writes a hundred thousand rows, and nearly all have the same columns. So this looks at each value only
  // once, and caches the SQL by the set of columns, a bit mask.
  const values: SqlValue[] = []
  let presentColumnBits = 0
  let isComplete = true
  let bit = 1
  for (const { field, column } of table.columns) {
    const value = valueIn(companion, field)
    if (value !== undefined) {
      values.push(value)
      presentColumnBits += bit
    }
    if (value === undefined ? !column.optional : value === null && !column.isNullable) isComplete = false
    bit *= 2
  }
  if (!isComplete) validateIntegrity(table, companion, true)
  const cacheKey = `${verb} ${table.sqlName} ${presentColumnBits} ${condition}`
  let sql = sqlCache.get(cacheKey)
  if (!sql) {
    const names = presentColumns(table, companion).map(({ sqlName }) => sqlName)
    sql = `${verb} INTO ${table.sqlName} (${names}) VALUES (${names.map(() => '?')})`
    if (condition) {
      const changes = names.map((name) => `${name} = excluded.${name}`)
      sql += ` ON CONFLICT (${table.key}) DO UPDATE SET ${changes} WHERE ${condition}`
    }
    sqlCache.set(cacheKey, sql)
  }
  return { sql, values }
}

/** Returns the columns for which the companion (a partial row) has a value. */
export const presentColumns = (table: Table, companion: object) =>
  table.columns.filter(({ field }) => valueIn(companion, field) !== undefined)

export const valueIn = (values: object, field: string): SqlValue =>
  (values as Record<string, SqlValue>)[field] as SqlValue
