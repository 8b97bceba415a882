import type Database from 'better-sqlite3'
import { classifyError } from '#common/errors/error_reason.ts'
import { writeAtomically } from '#core/files/atomic_files.ts'
import { Thread } from '#core/jobs/thread.ts'
import { openFile, toSqlValue } from './open_file.js'

/** A value for a placeholder in an SQL statement. Booleans are stored as 1 and 0. */
export type SqlValue = string | number | bigint | boolean | Uint8Array | null

/**
 * Whether an SQLite error means that the database file is damaged. NOTADB: the first page is damaged, or this was never a
 * database. CORRUPTFS: the disk can't read the file. SHORT_READ: the file is truncated. "Unsupported file format": a number in
 * the file header is damaged.
 */
export const isCorruptionError = (error: unknown) =>
  /^SQLITE_(CORRUPT|NOTADB|IOERR_(CORRUPTFS|SHORT_READ))|^SQLITE_ERROR unsupported file format/.test(
    `${(error as { code?: unknown }).code} ${(error as Error).message}`,
  )

/** Paths for a backup: the SQLite file to copy, and the new file. */
export interface BackupRequest {
  readonly from: string
  readonly to: string
}

const backupThread = new Thread<BackupRequest>(new URL('./backup_worker.js', import.meta.url))
const checkpointThread = new Thread<string>(new URL('./checkpoint_worker.js', import.meta.url))

/**
 * Time in ms for which an SQL statement waits while another program locks the database. It is short because a waiting statement
 * blocks the whole process.
 */
const busyTimeout = 500
/** Time in ms for which an SQL statement waits while one of our worker threads writes. The thread needs much less. */
const busyTimeoutWithWriter = 10_000

/** An open SQLite file. SQL statements can call `utf16_length(text)`, which counts characters as the editor does. */
export class Connection {
  readonly #file: Database.Database
  readonly #statements = new Map<string, Database.Statement<unknown[]>>()
  readonly #runTransaction: Database.Transaction<(work: () => unknown) => unknown>
  readonly #checkpointTimer: NodeJS.Timeout

  /** Called when an SQL statement fails because the database file is damaged, before the error reaches the caller. */
  onDamage = () => {}

  /** Called when a write to the database fails because the disk is full, before the error reaches the caller. */
  onDiskFull = () => {}

  /** Called after a worker thread has inserted rows into the database. */
  onRowsInserted = () => {}

  /** Pending work of our worker threads on this database file. */
  readonly #threadWork = new Set<Promise<unknown>>()
  /** Number of worker threads that are writing to the database. */
  #writers = 0
  /** Number of bulk inserts that worker threads have finished. */
  #threadInserts = 0
  #isClosing = false

  constructor(path: string) {
    this.#file = openFile(path, busyTimeout)
    this.#checkpointTimer = setTimeout(() => this.#checkpoint(), 2000).unref()
    this.#runTransaction = this.#file.transaction((work: () => unknown) => work())
    this.#file.function('utf16_length', { deterministic: true }, (text) =>
      typeof text === 'string' ? text.length : null,
    )
  }

  /** Runs a SELECT statement. Returns all rows as objects with the column names as keys. */
  all<R>(sql: string, ...values: SqlValue[]): R[] {
    return this.#withErrorCallbacks(() => this.#prepare(sql).all(...values.map(toSqlValue))) as R[]
  }

  get<R>(sql: string, ...values: SqlValue[]): R | undefined {
    return this.#withErrorCallbacks(() => this.#prepare(sql).get(...values.map(toSqlValue))) as R | undefined
  }

  /** Runs an SQL statement. Returns the number of changed rows. */
  run(sql: string, ...values: SqlValue[]): number {
    this.#checkpointTimer.refresh()
    return this.#withErrorCallbacks(() => this.#prepare(sql).run(...values.map(toSqlValue))).changes
  }

  /**
   * Runs `work` in a database transaction. A nested call becomes a savepoint: if it fails and its caller catches the error,
   * only the nested work is rolled back.
   */
  transaction<R>(work: () => R): R {
    // BEGIN IMMEDIATE takes the write lock at once. Two connections that both begin by reading could block each other when both
    // want to write.
    return this.#withErrorCallbacks(() => this.#runTransaction.immediate(work)) as R
  }

  /**
   * Runs `work` in a database transaction that doesn't wait for fsync. A power cut soon after may undo the whole transaction,
   * so use it only for work that can be repeated.
   */
  transactionWithoutFsync<R>(work: () => R): R {
    const previous = this.#file.pragma('synchronous', { simple: true })
    if (previous) this.#file.pragma('synchronous = NORMAL')
    try {
      return this.transaction(work)
    } finally {
      this.#file.pragma(`synchronous = ${previous}`)
    }
  }

  /**
   * Runs `work` while a worker thread inserts rows into the database. Until `work` ends, this connection waits longer for the
   * write lock.
   */
  async whileThreadInserts(work: () => Promise<void>): Promise<void> {
    this.#writers++
    this.#updateBusyTimeout()
    try {
      await this.withThread(work)
    } finally {
      this.#writers--
      if (this.isOpen) this.#updateBusyTimeout()
    }
    this.#threadInserts++
    this.#checkpointTimer.refresh()
    this.onRowsInserted()
  }

  /**
   * Runs `work` that writes a lot in small transactions. SQLite's automatic checkpoints would block the process while they wait
   * for the disk, so they are off meanwhile, and a worker thread does them. `work` calls `checkpoint` after each transaction.
   */
  async withBackgroundCheckpoints(work: (checkpoint: () => void) => Promise<void>): Promise<void> {
    const previous = this.#file.pragma('wal_autocheckpoint', { simple: true })
    this.#file.pragma('wal_autocheckpoint = 0')
    let isRunning = false
    const checkpoint = async () => {
      if (isRunning) return
      isRunning = true
      // If this checkpoint of the WAL fails, a later one does its work.
      await this.withThread(() => checkpointThread.ask(this.#file.name)).catch(() => {})
      isRunning = false
    }
    try {
      await work(() => void checkpoint())
    } finally {
      if (this.isOpen) this.#file.pragma(`wal_autocheckpoint = ${previous}`)
    }
  }

  /** Runs `work`, in which a worker thread opens the database file. The file isn't replaced before it ends. */
  async withThread<R>(work: () => Promise<R>): Promise<R> {
    if (this.#isClosing) throw new Error('The database is closing')
    const running = work()
    this.#threadWork.add(running)
    return running.finally(() => this.#threadWork.delete(running))
  }

  /**
   * Closes a database file that is about to be replaced. Waits for the worker threads first: a thread that still had the old
   * file open would use the new file's WAL as if it belonged to the old file.
   */
  async closeForReplacement(): Promise<void> {
    this.#isClosing = true
    await Promise.allSettled(this.#threadWork)
    this.close()
  }

  /**
   * Writes a copy of the database, as last committed, into one file that needs no WAL. Code that needs the database as a file
   * must use this copy: it must not open the original file, see `AllowedPaths`.
   */
  async backupTo(path: string): Promise<void> {
    await writeAtomically(
      path,
      (_, to) => this.withThread(() => backupThread.ask({ from: this.#file.name, to })),
      {
        mode: 0o600,
      },
    )
  }

  /** A number that changes with every write to the database since it was opened, including those of worker threads. */
  get writeCount(): number {
    // `data_version` changes when a worker thread commits. `#threadInserts` changes once more when `onRowsInserted` is called:
    // a merge that finishes in between would otherwise mistake the thread's change for its own.
    const sql = 'SELECT total_changes() + data_version + ? AS count FROM pragma_data_version'
    return this.get<{ count: number }>(sql, this.#threadInserts)?.count ?? 0
  }

  get isOpen(): boolean {
    return this.#file.open
  }

  /**
   * Whether this connection has locked the database exclusively, because the disk was full when the file was opened. Our worker
   * threads can't open the file then.
   */
  get hasExclusiveLock(): boolean {
    return this.#file.pragma('locking_mode', { simple: true }) === 'exclusive'
  }

  /** Makes a JavaScript function callable in this connection's SQL. */
  defineFunction(name: string, work: (...values: unknown[]) => unknown): void {
    this.#file.function(name, { varargs: true }, work)
  }

  close(): void {
    clearTimeout(this.#checkpointTimer)
    this.#file.close()
  }

  /** Copies the WAL into the database file after a pause in writing, so that this file alone is a complete copy. */
  #checkpoint(): void {
    try {
      // Another reader of the database, such as a backup or an integrity check, may need the WAL for seconds. Don't wait for
      // it.
      this.#file.pragma('busy_timeout = 0')
      const isBusy = this.#file.pragma('wal_checkpoint(TRUNCATE)', { simple: true })
      if (isBusy) this.#checkpointTimer.refresh()
    } catch {
      // Copying the WAL into the database file can fail, for example on a full disk. Nothing is lost: the data is in the WAL,
      // and the next write starts the timer for another try.
    } finally {
      this.#updateBusyTimeout()
    }
  }

  #updateBusyTimeout(): void {
    this.#file.pragma(`busy_timeout = ${this.#writers > 0 ? busyTimeoutWithWriter : busyTimeout}`)
  }

  #withErrorCallbacks<R>(work: () => R): R {
    try {
      return work()
    } catch (error) {
      if (isCorruptionError(error)) this.onDamage()
      if (classifyError(error) === 'errorNoSpace') this.onDiskFull()
      throw error
    }
  }

  #prepare(sql: string): Database.Statement<unknown[]> {
    let statement = this.#statements.get(sql)
    if (!statement) {
      statement = this.#file.prepare(sql)
      this.#statements.set(sql, statement)
    }
    return statement
  }
}
