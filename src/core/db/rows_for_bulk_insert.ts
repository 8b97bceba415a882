import type { Companion, Table } from '#common/tables/table.ts'
import { buildInsert } from './build_insert.ts'
import type { SqlValue } from './connection.ts'

/** An INSERT statement with the values of all its rows in one flat list, which is the cheapest form to send to a thread. */
export interface BulkInsertStatement {
  readonly sql: string
  readonly columnCount: number
  readonly values: SqlValue[]
}

/** Collects new rows, which `BulkInsertThread` then inserts into the database. */
export class RowsForBulkInsert {
  readonly #bySql = new Map<string, BulkInsertStatement>()

  get statements(): readonly BulkInsertStatement[] {
    return [...this.#bySql.values()]
  }

  insert<T extends Table>(table: T, companion: Companion<T>): void {
    const { sql, values } = buildInsert('INSERT', table, companion)
    this.#add(sql, values)
  }

  /** Adds a row to a table that has no `Table` definition. */
  run(sql: string, ...row: SqlValue[]): void {
    this.#add(sql, row)
  }

  #add(sql: string, row: readonly SqlValue[]): void {
    let statement = this.#bySql.get(sql)
    if (!statement) {
      statement = { sql, columnCount: row.length, values: [] }
      this.#bySql.set(sql, statement)
    }
    for (const value of row) statement.values.push(value)
  }
}
