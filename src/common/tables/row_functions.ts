import { type RecordFunctions, record } from '#common/records/record.ts'
import type { Companion, Insert, Row, Table } from './table.ts'

/** What goes by the name of a table's rows, as in `DiaryPieceData.fromJson(json)`. */
export function rowFunctions<T extends Table>(table: T) {
  const fields = Object.fromEntries(table.columns.map(({ field, column }) => [field, column.field]))
  return {
    ...(record(`${table.typeName}Data`, fields) as RecordFunctions<Row<T>, Row<T>>),

    /** All that the row holds. Its nulls stay out, so that writing it clears nothing. */
    toCompanion(row: Companion<T>): Insert<T> {
      const companion: Partial<Record<keyof Row<T>, unknown>> = {}
      for (const field in row) if (row[field] !== null) companion[field] = row[field]
      return companion as Insert<T>
    },
  }
}
