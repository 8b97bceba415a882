import { Thread } from '#core/jobs/thread.ts'
import type { NewRows, Statement } from './new_rows.ts'
import type { TableStore } from './table_store.ts'

export interface Additions {
  readonly path: string
  readonly statements: readonly Statement[]
}

/** Writes many new rows into the diary while everybody else goes on. */
export class BulkInsertThread {
  readonly #db: TableStore
  readonly #thread = new Thread<Additions>(new URL('./add_worker.js', import.meta.url))

  constructor(db: TableStore) {
    this.#db = db
    this.#thread.begin()
  }

  /** All of them or none: it fails when the diary has one of their keys. */
  async add({ statements }: NewRows): Promise<void> {
    await this.#db.besideThread(() => this.#thread.ask({ path: this.#db.path, statements }))
  }

  close(): Promise<void> {
    return this.#thread.end()
  }
}
