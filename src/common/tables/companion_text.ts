import type { Companion, NamedColumn, Table } from './table.ts'

/** For developers. `textOf` can keep values to itself, as an error has to. */
export function companionText<T extends Table>(
  { typeName, columns }: T,
  companion: Companion<T>,
  textOf = ({ column }: NamedColumn, value: unknown): string => column.field.kind.toString(value),
): string {
  const values = companion as Readonly<Record<string, unknown>>
  const fields = columns.map((named) => {
    const value = values[named.field]
    return `${named.field}: ${value === undefined ? 'Value.absent()' : `Value(${textOf(named, value)})`}`
  })
  return `${typeName}Companion(${fields.join(', ')}, rowid: Value.absent())`
}
