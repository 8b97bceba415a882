import type { Column } from './column.ts'

type Columns = Readonly<Record<string, Column>>

/** Definition of a database table. The types and functions for its rows follow from its columns. */
export interface Table<Fields extends Columns = Columns> {
  /**
   * Text with which the names of the table's types begin: `DiaryPiece` has `DiaryPieceData`, a row, and `DiaryPieceCompanion`.
   */
  readonly typeName: string
  readonly sqlName: string
  /** Name of the field that is the table's primary key. */
  readonly key: string
  readonly fields: Fields
  readonly columns: readonly NamedColumn[]
}

export interface NamedColumn {
  /** Name of the column in rows and JSON, such as "createTime". */
  readonly field: string
  /** Name of the column in SQL, such as "create_time". */
  readonly sqlName: string
  readonly column: Column
}

type ValueOf<C> = C extends Column<infer Value> ? Value : never
type RequiredFields<Fields> = {
  [Name in keyof Fields]: Fields[Name] extends { readonly optional: false } ? Name : never
}[keyof Fields]

/** A complete row of a database table. It only has plain values, so it can be sent to the page as it is. */
export type Row<T extends Table> = { readonly [Name in keyof T['fields']]: ValueOf<T['fields'][Name]> }

/** Values for inserting or updating a database row. A missing field leaves its column unchanged; null clears the column. */
export type Companion<T extends Table> = Partial<Row<T>>

/** Values for inserting a database row, with everything that a new row needs. */
export type Insert<T extends Table> = Companion<T> & Pick<Row<T>, RequiredFields<T['fields']>>

export function table<Fields extends Columns>(
  typeName: string,
  sqlName: string,
  key: keyof Fields & string,
  fields: Fields,
): Table<Fields> {
  const columns = Object.entries(fields).map(([field, column]) => ({
    field,
    sqlName: field.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`),
    column,
  }))
  return { typeName, sqlName, key, fields, columns }
}

export function createTableSql({ sqlName, columns, key }: Table): string {
  const lines = columns.map(({ sqlName, column }) => column.definition(sqlName))
  return `CREATE TABLE IF NOT EXISTS "${sqlName}" (${lines.join(', ')}, PRIMARY KEY ("${key}"))`
}
