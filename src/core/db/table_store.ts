import { randomInt } from 'node:crypto'
import { dirname, join } from 'node:path'
import { validateIntegrity } from '#common/tables/check_required_columns.ts'
import type { Companion, Row, Table } from '#common/tables/table.ts'
import { buildInsert, presentColumns, valueIn } from './build_insert.ts'
import { Connection, type SqlValue } from './connection.ts'

/**
 * Reads and writes whole rows of the diary's tables. A companion is a partial row: a field that is absent keeps its stored
 * value or gets its default, and null clears the value. `DiaryTagData.toCompanion(tag)` leaves out the nulls of a tag.
 */
export class TableStore extends Connection {
  /**
   * If this device's clock runs behind, a changed row gets its last update time plus this time in ms. It is random per device,
   * so that two devices that change the same row don't get the same update time: then neither would copy the other's row.
   */
  readonly timeStep = randomInt(1, 1000)

  /**
   * Deletes what else is stored for these media files, such as compressed copies. Must be called before the media files
   * themselves are deleted. `addDatabaseToLocator` sets this function.
   */
  beforeFilesDeleted = (_files: readonly string[]) => {}

  readonly path: string
  /** Folder with the files of photos and other media. */
  readonly imageFolder: string

  constructor(path: string) {
    super(path)
    this.path = path
    this.imageFolder = join(dirname(path), 'image')
  }

  /**
   * Returns rows of a table. `rest` is the SQL after SELECT … FROM table: `db.rows(diaryPiece, 'WHERE deleted = 0 AND date =
   * ?', day)`.
   */
  rows<T extends Table>(table: T, rest = '', ...values: SqlValue[]): Row<T>[] {
    return this.all<Stored>(`${selectSql(table)} ${rest}`, ...values).map((stored) => toRow(table, stored))
  }

  row<T extends Table>(table: T, rest: string, ...values: SqlValue[]): Row<T> | undefined {
    const stored = this.get<Stored>(`${selectSql(table)} ${rest}`, ...values)
    return stored && toRow(table, stored)
  }

  /** Inserts a new row. Fails if a row with its key exists already. */
  insert<T extends Table>(table: T, companion: Companion<T>): void {
    this.#insert('INSERT', table, companion)
  }

  /** Inserts a row, unless one with the same key exists already. Returns whether the row was inserted. */
  insertIfMissing<T extends Table>(table: T, companion: Companion<T>): boolean {
    return this.#insert('INSERT OR IGNORE', table, companion) > 0
  }

  /**
   * Inserts a row, or replaces the stored row with the same key. Columns that the companion (a partial row) leaves out get
   * their defaults.
   */
  insertOrReplace<T extends Table>(table: T, companion: Companion<T>): void {
    this.#insert('INSERT OR REPLACE', table, companion)
  }

  /**
   * Inserts a row, or replaces the stored row with the same key, which may be deleted. The new update time is later than the
   * stored one, so that other devices copy the row.
   */
  revive<T extends Table>(table: T, row: Row<T>): void {
    if (!this.replace(table, row)) this.insert(table, row)
  }

  /**
   * Inserts a row. If one with the same key exists, updates those of its columns that the companion (a partial row) contains.
   * With a `condition` such as `excluded.update_time > vomo_diary_piece.update_time`, an existing row is only updated if the
   * condition holds. Returns whether anything was written.
   */
  upsert<T extends Table>(table: T, companion: Companion<T>, condition = 'true'): boolean {
    return this.#insert('INSERT', table, companion, condition) > 0
  }

  /**
   * Overwrites all columns of the stored row with the same key, also with nulls. If there is no such row, inserts nothing and
   * returns false.
   */
  replace<T extends Table>(table: T, row: Row<T>): boolean {
    validateIntegrity(table, row, true)
    return this.update(table, row, `"${table.key}" = ?`, valueIn(row, table.key)) > 0
  }

  /**
   * Updates all rows that match `where`, but only the columns that the companion (a partial row) contains. Returns the number
   * of updated rows. A merge compares update times, and the last write wins. So these times always increase here, even if this
   * device's clock runs behind.
   */
  update<T extends Table>(table: T, companion: Companion<T>, where: string, ...values: SqlValue[]): number {
    validateIntegrity(table, companion)
    const columns = presentColumns(table, companion)
    const changes = columns.map(({ field, sqlName }) =>
      mergeTimes.has(field)
        ? `"${sqlName}" = coalesce(nullif(max(?, "${sqlName}"), "${sqlName}"), "${sqlName}" + ${this.timeStep})`
        : `"${sqlName}" = ?`,
    )
    return this.run(
      `UPDATE "${table.sqlName}" SET ${changes.join(', ')} WHERE ${where}`,
      ...columns.map(({ field }) => valueIn(companion, field)),
      ...values,
    )
  }

  #insert<T extends Table>(verb: string, table: T, companion: Companion<T>, condition?: string): number {
    const { sql, values } = buildInsert(verb, table, companion, condition)
    return this.run(sql, ...values)
  }
}

const mergeTimes = new Set(['updateTime', 'diaryDeletedTime', 'tagDeletedTime'])

type Stored = Record<string, unknown>

const selectSqlCache = new Map<Table, string>()

function selectSql(table: Table): string {
  const cached = selectSqlCache.get(table)
  if (cached) return cached
  const { sqlName, columns } = table
  const fields = columns.map((column) => `"${sqlName}"."${column.sqlName}" AS "${column.field}"`)
  const sql = `SELECT ${fields.join(', ')} FROM "${sqlName}"`
  selectSqlCache.set(table, sql)
  return sql
}

/**
 * Converts the stored values of a row to the types of their columns. SQLite doesn't enforce types: another device's file may
 * hold text in a number column.
 */
function toRow<T extends Table>({ columns }: T, stored: Stored): Row<T> {
  for (const { field, column } of columns) {
    const value = stored[field]
    if (value === null) continue
    if (column.type === 'boolean') stored[field] = value !== 0
    else if (column.type === 'text') stored[field] = String(value)
    else stored[field] = toNumber(value, column.type)
  }
  return stored as Row<T>
}

function toNumber(value: unknown, type: 'integer' | 'real'): number {
  const number = Number(value) || 0
  return type === 'integer' ? Math.trunc(number) : number
}
