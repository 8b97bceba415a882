import { randomInt } from 'node:crypto'
import { dirname, join } from 'node:path'
import type { Companion, Row, Table } from '#common/tables/table.ts'
import { validateIntegrity } from '#common/tables/validate_integrity.ts'
import { Connection, type SqlValue } from './connection.ts'
import { insertionOf, presentColumns, valueIn } from './insertion.ts'

/**
 * Reads and writes whole rows of the diary's tables. A companion writes what it holds: a field that is absent keeps
 * its stored value or takes its default, a null clears. `DiaryTagData.toCompanion(tag)` leaves the nulls of a tag out.
 */
export class TableStore extends Connection {
  /**
   * By how much a change is later than the last one, where this device's clock runs behind. Two devices that go on from
   * the same row must not arrive at the same time: neither would take the other's row.
   */
  readonly step = randomInt(1, 1000)

  /** Called with the files of photos before they are deleted for good. */
  onFilesLeave = (_files: readonly string[]) => {}

  readonly path: string
  /** Where the files of stored media lie. */
  readonly imageFolder: string

  constructor(path: string) {
    super(path)
    this.path = path
    this.imageFolder = join(dirname(path), 'image')
  }

  /** `rest` follows SELECT … FROM table: `db.rows(diaryPiece, 'WHERE deleted = 0 AND date = ?', day)`. */
  rows<T extends Table>(table: T, rest = '', ...values: SqlValue[]): Row<T>[] {
    return this.all<Stored>(`${selection(table)} ${rest}`, ...values).map((stored) => rowOf(table, stored))
  }

  row<T extends Table>(table: T, rest: string, ...values: SqlValue[]): Row<T> | undefined {
    const stored = this.get<Stored>(`${selection(table)} ${rest}`, ...values)
    return stored && rowOf(table, stored)
  }

  /** Fails when the key is taken. */
  insert<T extends Table>(table: T, companion: Companion<T>): void {
    this.#insert('INSERT', table, companion)
  }

  /** A row with the same key stays as it is. Answers whether there was none. */
  insertIfMissing<T extends Table>(table: T, companion: Companion<T>): boolean {
    return this.#insert('INSERT OR IGNORE', table, companion) > 0
  }

  /** Another row with the same key goes as a whole, with what the companion leaves out. */
  insertOrReplace<T extends Table>(table: T, companion: Companion<T>): void {
    this.#insert('INSERT OR REPLACE', table, companion)
  }

  /** For what somebody makes again after it was deleted, here or elsewhere: other devices take the later row. */
  revive<T extends Table>(table: T, row: Row<T>): void {
    if (!this.replace(table, row)) this.insert(table, row)
  }

  /**
   * Adds the row, or changes what the companion holds in the row with its key, there only under the condition if one
   * is given (`excluded.update_time > vomo_diary_piece.update_time`). Answers whether anything was written.
   */
  upsert<T extends Table>(table: T, companion: Companion<T>, condition = 'true'): boolean {
    return this.#insert('INSERT', table, companion, condition) > 0
  }

  /** Puts a whole row, its nulls too, in the place of the one with its key. Answers whether there was one. */
  replace<T extends Table>(table: T, row: Row<T>): boolean {
    validateIntegrity(table, row, true)
    return this.update(table, row, `"${table.key}" = ?`, valueIn(row, table.key)) > 0
  }

  /**
   * Changes what the companion holds in all rows that fit. Answers how many they were. Other devices take the later
   * row, so the times by which they compare move on with every change, also where this device's clock runs behind.
   */
  update<T extends Table>(table: T, companion: Companion<T>, where: string, ...values: SqlValue[]): number {
    validateIntegrity(table, companion)
    const columns = presentColumns(table, companion)
    const changes = columns.map(({ field, sqlName }) =>
      comparedTimes.has(field)
        ? `"${sqlName}" = coalesce(nullif(max(?, "${sqlName}"), "${sqlName}"), "${sqlName}" + ${this.step})`
        : `"${sqlName}" = ?`,
    )
    return this.run(
      `UPDATE "${table.sqlName}" SET ${changes.join(', ')} WHERE ${where}`,
      ...columns.map(({ field }) => valueIn(companion, field)),
      ...values,
    )
  }

  #insert<T extends Table>(verb: string, table: T, companion: Companion<T>, condition?: string): number {
    const { sql, values } = insertionOf(verb, table, companion, condition)
    return this.run(sql, ...values)
  }
}

const comparedTimes = new Set(['updateTime', 'diaryDeletedTime', 'tagDeletedTime'])

type Stored = Record<string, unknown>

const selections = new Map<Table, string>()

function selection(table: Table): string {
  const known = selections.get(table)
  if (known) return known
  const { sqlName, columns } = table
  const fields = columns.map((column) => `"${sqlName}"."${column.sqlName}" AS "${column.field}"`)
  const made = `SELECT ${fields.join(', ')} FROM "${sqlName}"`
  selections.set(table, made)
  return made
}

/** SQLite keeps what it is given: another device's file may hold a text where a number belongs. */
function rowOf<T extends Table>({ columns }: T, stored: Stored): Row<T> {
  for (const { field, column } of columns) {
    const value = stored[field]
    if (value === null) continue
    if (column.type === 'boolean') stored[field] = value !== 0
    else if (column.type === 'text') stored[field] = String(value)
    else stored[field] = numberOf(value, column.type)
  }
  return stored as Row<T>
}

function numberOf(value: unknown, type: 'integer' | 'real'): number {
  const number = Number(value) || 0
  return type === 'integer' ? Math.trunc(number) : number
}
