import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import { createTableSql } from '#common/tables/table.ts'
import { bookkeepingTablesSql } from '#core/db/merge/create_merge_bookkeeping_tables.ts'

/** Matches a column name in the SQL of a table: the name before a column type, with or without quotes. */
const columnName = /[^\s(,"]+(?="? (?:TEXT|INTEGER|REAL|BLOB))/g

const columnsIn = (sql = '') => sql.match(columnName) ?? []

/**
 * Returns the SQL definition of a table, repaired if a flipped bit has changed one character. With a damaged name, a column
 * would seem to be missing, and would be added again without its values. A damaged name in a condition would make every save
 * fail.
 */
export function repairCreateTableSql(table: string, sql: string): string {
  // The name may be damaged too, so it can contain any characters.
  const starts = [`EXISTS "${table}" (`, `EXISTS ${table} (`]
  const current = [...allSchemaEntities.map(createTableSql), ...bookkeepingTablesSql].find((own) =>
    starts.some((start) => own.includes(start)),
  )
  const own = current?.trim().replace('IF NOT EXISTS ', '')
  if (own && differsInOneCharacter(own, sql)) return own
  // Another app version has created or extended the table. Then only the column names can be compared with the current
  // definition.
  const stored = new Set(columnsIn(sql))
  const missing = columnsIn(current).filter((name) => !stored.has(name))
  return sql.replace(
    columnName,
    (name) => missing.find((column) => differsInOneCharacter(column, name)) ?? name,
  )
}

const differsInOneCharacter = (one: string, other: string) =>
  one.length === other.length && [...one].filter((character, at) => character !== other[at]).length === 1
