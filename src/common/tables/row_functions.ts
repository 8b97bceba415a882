import { type RecordFunctions, record } from '#common/records/record.ts'
import type { Companion, Insert, Row, Table } from './table.ts'

/** Returns functions for reading and writing the rows of a database table, such as `DiaryPieceData.fromJson(json)`. */
export function rowFunctions<T extends Table>(table: T) {
  const fields = Object.fromEntries(table.columns.map(({ field, column }) => [field, column.field]))
  return {
    ...(record(`${table.typeName}Data`, fields) as RecordFunctions<Row<T>, Row<T>>),

    /** Returns a database row without its null values, so that writing the result clears no column. */
    toCompanion(row: Companion<T>): Insert<T> {
      const companion: Partial<Record<keyof Row<T>, unknown>> = {}
      for (const field in row) if (row[field] !== null) companion[field] = row[field]
      return companion as Insert<T>
    },
  }
}
