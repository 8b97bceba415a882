import { Thread } from '#core/jobs/thread.ts'
import type { BulkInsertStatement, RowsForBulkInsert } from './rows_for_bulk_insert.ts'
import type { TableStore } from './table_store.ts'

export interface BulkInsertRequest {
  readonly path: string
  readonly statements: readonly BulkInsertStatement[]
}

/** Inserts many new rows in a worker thread, so that the main thread isn't blocked. */
export class BulkInsertThread {
  readonly #db: TableStore
  readonly #thread = new Thread<BulkInsertRequest>(new URL('./bulk_insert_worker.js', import.meta.url))

  constructor(db: TableStore) {
    this.#db = db
    this.#thread.begin()
  }

  /** Inserts all rows in one transaction. Fails, and inserts none, if one of the keys exists already. */
  async add({ statements }: RowsForBulkInsert): Promise<void> {
    await this.#db.whileThreadInserts(() => this.#thread.ask({ path: this.#db.path, statements }))
  }

  close(): Promise<void> {
    return this.#thread.end()
  }
}
