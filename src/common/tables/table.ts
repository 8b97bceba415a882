import type { Column } from './column.ts'

type Columns = Readonly<Record<string, Column>>

/** A table of the diary's database. Everything that is said of its rows follows from its one list of columns. */
export interface Table<Fields extends Columns = Columns> {
  /** Names the types that belong to the table: `DiaryPiece` has `DiaryPieceData`, a row, and `DiaryPieceCompanion`. */
  readonly typeName: string
  readonly sqlName: string
  /** The field that is the primary key. */
  readonly key: string
  readonly fields: Fields
  readonly columns: readonly NamedColumn[]
}

export interface NamedColumn {
  /** In rows and JSON: createTime */
  readonly field: string
  /** In SQL: create_time */
  readonly sqlName: string
  readonly column: Column
}

type ValueOf<C> = C extends Column<infer Value> ? Value : never
type RequiredFields<Fields> = {
  [Name in keyof Fields]: Fields[Name] extends { readonly optional: false } ? Name : never
}[keyof Fields]

/** A whole row: plain values, so that it crosses to the page as it is. */
export type Row<T extends Table> = { readonly [Name in keyof T['fields']]: ValueOf<T['fields'][Name]> }

/** The values of an insert or an update. A field that is absent leaves its column alone; a present null clears it. */
export type Companion<T extends Table> = Partial<Row<T>>

/** A companion with all that a new row must have. */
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
