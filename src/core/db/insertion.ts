import type { Companion, Table } from '#common/tables/table.ts'
import { validateIntegrity } from '#common/tables/validate_integrity.ts'
import type { SqlValue } from './connection.ts'

interface Insertion {
  readonly sql: string
  readonly values: readonly SqlValue[]
}

const sqlOf = new Map<string, string>()

/**
 * The statement that adds a row, with its values. With a condition the row may exist, and is then changed where the
 * condition holds.
 */
export function insertionOf<T extends Table>(
  verb: string,
  table: T,
  companion: Companion<T>,
  condition = '',
): Insertion {
  // An import writes a hundred thousand rows. One look at each value is enough, and nearly all rows hold the same columns.
  const values: SqlValue[] = []
  let held = 0
  let isWhole = true
  let bit = 1
  for (const { field, column } of table.columns) {
    const value = valueIn(companion, field)
    if (value !== undefined) {
      values.push(value)
      held += bit
    }
    if (value === undefined ? !column.optional : value === null && !column.isNullable) isWhole = false
    bit *= 2
  }
  if (!isWhole) validateIntegrity(table, companion, true)
  const kind = `${verb} ${table.sqlName} ${held} ${condition}`
  let sql = sqlOf.get(kind)
  if (!sql) {
    const names = presentColumns(table, companion).map(({ sqlName }) => sqlName)
    sql = `${verb} INTO ${table.sqlName} (${names}) VALUES (${names.map(() => '?')})`
    if (condition) {
      const changes = names.map((name) => `${name} = excluded.${name}`)
      sql += ` ON CONFLICT (${table.key}) DO UPDATE SET ${changes} WHERE ${condition}`
    }
    sqlOf.set(kind, sql)
  }
  return { sql, values }
}

/** The columns that a companion holds. */
export const presentColumns = (table: Table, companion: object) =>
  table.columns.filter(({ field }) => valueIn(companion, field) !== undefined)

export const valueIn = (values: object, field: string): SqlValue =>
  (values as Record<string, SqlValue>)[field] as SqlValue
