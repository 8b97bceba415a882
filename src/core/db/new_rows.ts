import type { Companion, Table } from '#common/tables/table.ts'
import type { SqlValue } from './connection.ts'
import { insertionOf } from './insertion.ts'

/** The rows that one statement adds, their values one after another: so they cost least on their way to a thread. */
export interface Statement {
  readonly sql: string
  readonly width: number
  readonly values: SqlValue[]
}

/** Gathers rows that the diary doesn't have, for an `BulkInsertThread`. */
export class NewRows {
  readonly #bySql = new Map<string, Statement>()

  get statements(): readonly Statement[] {
    return [...this.#bySql.values()]
  }

  insert<T extends Table>(table: T, companion: Companion<T>): void {
    const { sql, values } = insertionOf('INSERT', table, companion)
    this.#add(sql, values)
  }

  /** Adds a row to a table of which `insert` doesn't know. */
  run(sql: string, ...row: SqlValue[]): void {
    this.#add(sql, row)
  }

  #add(sql: string, row: readonly SqlValue[]): void {
    let statement = this.#bySql.get(sql)
    if (!statement) {
      statement = { sql, width: row.length, values: [] }
      this.#bySql.set(sql, statement)
    }
    for (const value of row) statement.values.push(value)
  }
}
