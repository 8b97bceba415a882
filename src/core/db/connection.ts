import type Database from 'better-sqlite3'
import { reasonOf } from '#common/errors/error_reason.ts'
import { writeAtomically } from '#core/files/atomic_files.ts'
import { Thread } from '#core/jobs/thread.ts'
import { openFile, toSqlValue } from './open_file.js'

/** What a statement takes; yes and no are stored as 1 and 0. */
export type SqlValue = string | number | bigint | boolean | Uint8Array | null

/**
 * The others say that the file's first page is damaged, or it was never one of ours, that the disk can't read it, and that it
 * ends too early.
 */
export const isCorruptionError = (error: unknown) =>
  /^SQLITE_(CORRUPT|NOTADB|IOERR_(CORRUPTFS|SHORT_READ))/.test(String((error as { code?: unknown }).code))

/** One file of SQLite, and the new one that is to have its content. */
export interface Copy {
  readonly from: string
  readonly to: string
}

const copying = new Thread<Copy>(new URL('./copy_worker.js', import.meta.url))
const writingBack = new Thread<string>(new URL('./write_back_worker.js', import.meta.url))

/** How long a statement waits for another program. Everything stands still meanwhile, so it soon says that the file is in use. */
const patience = 500
/** And for a thread of ours that writes, which is soon done. */
const patienceWithWriter = 10_000

/** One open SQLite file. Its statements know `utf16_length(text)`, which counts as the editor does. */
export class Connection {
  readonly #file: Database.Database
  readonly #statements = new Map<string, Database.Statement<unknown[]>>()
  readonly #inTransaction: Database.Transaction<(work: () => unknown) => unknown>
  readonly #rest: NodeJS.Timeout

  /** Called when a bad spot in the file has made a statement fail, before its caller hears of it. */
  onDamage = () => {}

  /** Called when the disk had no room for a change, before its caller hears of it. */
  onFull = () => {}

  /** Called when a thread has added entries to the file. */
  onAdded = () => {}

  /** What threads of ours do with the file. */
  readonly #threads = new Set<Promise<void>>()
  /** How many of them write. */
  #writers = 0
  /** How often they have added something. */
  #additions = 0
  #isLeft = false

  constructor(path: string) {
    this.#file = openFile(path, patience)
    this.#rest = setTimeout(() => this.#writeBack(), 2000).unref()
    this.#inTransaction = this.#file.transaction((work: () => unknown) => work())
    this.#file.function('utf16_length', { deterministic: true }, (text) =>
      typeof text === 'string' ? text.length : null,
    )
  }

  /** All rows of a SELECT, under the names that it gives them. */
  all<R>(sql: string, ...values: SqlValue[]): R[] {
    return this.#watched(() => this.#prepared(sql).all(...values.map(toSqlValue))) as R[]
  }

  get<R>(sql: string, ...values: SqlValue[]): R | undefined {
    return this.#watched(() => this.#prepared(sql).get(...values.map(toSqlValue))) as R | undefined
  }

  /** Answers how many rows have changed. */
  run(sql: string, ...values: SqlValue[]): number {
    this.#rest.refresh()
    return this.#watched(() => this.#prepared(sql).run(...values.map(toSqlValue))).changes
  }

  /** All of it or nothing. Work inside other work is undone alone when it fails and its caller goes on. */
  transaction<R>(work: () => R): R {
    // It takes the right to write at once: two connections that both read first could not both go on to write.
    return this.#watched(() => this.#inTransaction.immediate(work)) as R
  }

  /** For what can be done again: the same without waiting for the disk. A power cut soon after may undo it, as a whole. */
  repeatable<R>(work: () => R): R {
    const usual = this.#file.pragma('synchronous', { simple: true })
    if (usual) this.#file.pragma('synchronous = NORMAL')
    try {
      return this.transaction(work)
    } finally {
      this.#file.pragma(`synchronous = ${usual}`)
    }
  }

  /** For a thread of ours that adds entries to the file. Other writers wait for it meanwhile. */
  async besideThread(work: () => Promise<void>): Promise<void> {
    this.#writers++
    this.#wait()
    try {
      await this.#withThread(work)
    } finally {
      this.#writers--
      if (this.isOpen) this.#wait()
    }
    this.#additions++
    this.#rest.refresh()
    this.onAdded()
  }

  /**
   * For work that writes very much in small pieces. SQLite would bring the log back into the file every now and then, and
   * all others would wait for the disk: here a thread does it. The work calls `writeBack` after each piece.
   */
  async withLongLog(work: (writeBack: () => void) => Promise<void>): Promise<void> {
    const usual = this.#file.pragma('wal_autocheckpoint', { simple: true })
    this.#file.pragma('wal_autocheckpoint = 0')
    let isWritingBack = false
    const writeBack = async () => {
      if (isWritingBack) return
      isWritingBack = true
      // What can't be written back now can be later.
      await this.#withThread(() => writingBack.ask(this.#file.name)).catch(() => {})
      isWritingBack = false
    }
    try {
      await work(() => void writeBack())
    } finally {
      if (this.isOpen) this.#file.pragma(`wal_autocheckpoint = ${usual}`)
    }
  }

  /** Closes a file that gives its place to another one. A thread that still had it open would take the other's log for its own. */
  async leave(): Promise<void> {
    this.#isLeft = true
    await Promise.allSettled(this.#threads)
    this.close()
  }

  /**
   * Writes a copy of everything that is saved by now: one file, whole by itself. It is the only way to have the open file's
   * content, see `AllowedPaths`.
   */
  async backupTo(path: string): Promise<void> {
    await writeAtomically(
      path,
      (_, to) => this.#withThread(() => copying.ask({ from: this.#file.name, to })),
      {
        mode: 0o600,
      },
    )
  }

  /** Another number after each change since it was opened. Nobody else writes into the file. */
  get writes(): number {
    // The second number changes when a thread has added something. That counts again when it is told: a merge that has come
    // between would take it for its own.
    const sql = 'SELECT total_changes() + data_version + ? AS count FROM pragma_data_version'
    return this.get<{ count: number }>(sql, this.#additions)?.count ?? 0
  }

  get isOpen(): boolean {
    return this.#file.open
  }

  /** The disk had no room left when it was opened: no thread of ours can read the file, or write into it. */
  get isAlone(): boolean {
    return this.#file.pragma('locking_mode', { simple: true }) === 'exclusive'
  }

  /** Gives the statements of this connection a function of ours. */
  define(name: string, work: (...values: unknown[]) => unknown): void {
    this.#file.function(name, { varargs: true }, work)
  }

  close(): void {
    clearTimeout(this.#rest)
    this.#file.close()
  }

  /** When nobody writes for a while, the log goes back into the file, which is then a good copy by itself. */
  #writeBack(): void {
    try {
      // Somebody who copies or checks the file may read on for seconds.
      this.#file.pragma('busy_timeout = 0')
      const isBusy = this.#file.pragma('wal_checkpoint(TRUNCATE)', { simple: true })
      if (isBusy) this.#rest.refresh()
    } catch {
      // A full disk, for one: everything stands in the log, and the next save comes by here again.
    } finally {
      this.#wait()
    }
  }

  async #withThread(work: () => Promise<void>): Promise<void> {
    if (this.#isLeft) throw new Error('The diary is about to close')
    const working = work()
    this.#threads.add(working)
    await working.finally(() => this.#threads.delete(working))
  }

  #wait(): void {
    this.#file.pragma(`busy_timeout = ${this.#writers > 0 ? patienceWithWriter : patience}`)
  }

  #watched<R>(work: () => R): R {
    try {
      return work()
    } catch (error) {
      if (isCorruptionError(error)) this.onDamage()
      if (reasonOf(error) === 'errorNoSpace') this.onFull()
      throw error
    }
  }

  #prepared(sql: string): Database.Statement<unknown[]> {
    let statement = this.#statements.get(sql)
    if (!statement) {
      statement = this.#file.prepare(sql)
      this.#statements.set(sql, statement)
    }
    return statement
  }
}
