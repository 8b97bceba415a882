import { type RecordFunctions, record } from '#common/records/record.ts'
import { companionText } from './companion_text.ts'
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

/** What goes by the name of a table's companions, as in `DiaryPieceCompanion.insert({ … })`. */
export function companionFunctions<T extends Table>(table: T) {
  return {
    /** The companion of a new row: whatever has no default must be there. */
    insert: (values: Insert<T>): Insert<T> => values,
    toString: (companion: Companion<T>): string => companionText(table, companion),
  }
}
