import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import { createTableSql } from '#common/tables/table.ts'
import { mergeMetadataTablesSql } from '#core/db/merge/merge_metadata_tables.ts'

/** A name before the type of a column, with or without quotes. */
const columnName = /[^\s(,"]+(?="? (?:TEXT|INTEGER|REAL|BLOB))/g

const columnsIn = (sql = '') => sql.match(columnName) ?? []

/**
 * Returns the SQL of a table without the damage of a flipped bit. A column with one wrong character in its name would look like
 * one that an earlier app version didn't have, and be added again without its values. A wrong name in a condition would make
 * every save fail.
 */
export function repairTableDefinition(table: string, sql: string): string {
  const start = new RegExp(`EXISTS "?${table}"? \\(`)
  const current = [...allSchemaEntities.map(createTableSql), ...mergeMetadataTablesSql].find((own) =>
    start.test(own),
  )
  const own = current?.trim().replace('IF NOT EXISTS ', '')
  if (own && differsInOneCharacter(own, sql)) return own
  // Another app version has created or extended the table. Then only the names can be compared.
  const stored = new Set(columnsIn(sql))
  const missing = columnsIn(current).filter((name) => !stored.has(name))
  return sql.replace(
    columnName,
    (name) => missing.find((column) => differsInOneCharacter(column, name)) ?? name,
  )
}

const differsInOneCharacter = (one: string, other: string) =>
  one.length === other.length && [...one].filter((character, at) => character !== other[at]).length === 1
