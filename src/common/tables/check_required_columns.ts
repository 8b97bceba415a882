import type { Companion, Table } from './table.ts'

/**
 * Error for a database row that can't be stored. The message names the fields of the row but doesn't contain what the user
 * wrote.
 */
class InvalidDataException extends Error {
  override readonly name = 'InvalidDataException'
}

/** Checks the values of a row before they are written to the database. Throws an error that lists everything that is wrong. */
export function validateIntegrity<T extends Table>(table: T, companion: Companion<T>, isInserting = false) {
  const values = companion as Readonly<Record<string, unknown>>
  let problems = ''
  for (const { field, column } of table.columns) {
    const value = values[field]
    if (value === null && !column.isNullable) {
      problems += `• ${field}: This column is not nullable and doesn't have a default value. Null fields thus can't be inserted.\n`
    } else if (value === undefined && isInserting && !column.optional) {
      problems += `• ${field}: This value was required, but isn't present\n`
    }
  }
  if (problems === '') return
  const description = table.columns
    .map(({ field }) => `${field}: ${describeValue(field, values[field])}`)
    .join(', ')
  throw new InvalidDataException(
    `Sorry, ${table.typeName}Companion(${description}, rowid: Value.absent()) cannot be used for that because: \n${problems}`,
  )
}

function describeValue(field: string, value: unknown): string {
  if (value === undefined) return 'Value.absent()'
  return `Value(${typeof value === 'string' && field !== 'id' ? '…' : value})`
}
