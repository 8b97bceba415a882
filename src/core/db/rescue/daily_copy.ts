import { existsSync, renameSync, rmSync, statSync } from 'node:fs'
import { dirname, join } from 'node:path'
import Database from 'better-sqlite3'
import { Logger } from '#common/logging/logger.ts'
import { now, systemTime } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import { purgeDeletedText } from '#core/db/entries/purge_deleted_text.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { draftSuffix, fsyncFolder } from '#core/files/atomic_files.ts'
import { ensureFreeSpace } from '#core/files/free_space.ts'
import { hasUserEntries } from './check_database_identity.ts'
import { isDatabaseIntact } from './is_database_intact.ts'

/**
 * Time in ms for which the database keeps the text of entries that were deleted for good. A device that is offline for less
 * still receives the deleted texts and can merge its own edits.
 */
const textRetention = 90 * aDay

/**
 * Minimum time in ms between a change in the database and its next daily copy. By then the user has paused, and the WAL has
 * been checkpointed.
 */
const pause = 5000

const storedPaths = `
  WITH wanted AS (SELECT value FROM json_each(?))
  SELECT path FROM diary_media WHERE deleted = 0 AND path IN wanted
  UNION SELECT thumbnail_path FROM diary_media WHERE deleted = 0 AND thumbnail_path IN wanted`

/**
 * A complete copy of the database, made once a day. If the database is damaged, emptied or lost, missing data is restored from
 * it. Worker threads create and check the copy, so it blocks nobody. Only an undamaged copy replaces the previous one.
 */
export class DailyCopy {
  readonly #path: string
  readonly #db: () => TableStore | undefined
  #isStarted = false
  #timer: NodeJS.Timeout | undefined

  constructor(path: string, db: () => TableStore | undefined) {
    this.#path = path
    this.#db = db
  }

  /** Starts making one copy of the database a day. */
  begin(): void {
    this.#isStarted = true
    this.schedule()
  }

  /** Schedules the next daily copy of the database. Call this after the database was opened or changed. */
  schedule(): void {
    if (!this.#isStarted) return
    clearTimeout(this.#timer)
    const copied = statSync(this.#path, { throwIfNoEntry: false })?.mtimeMs
    // If the computer's clock was set back, the time of the last copy is in the future.
    const age = copied === undefined ? aDay : Math.abs(systemTime() - copied)
    this.#timer = setTimeout(() => void this.#makeScheduled(), Math.max(aDay - age, pause)).unref()
  }

  /**
   * Returns those of the given media paths that the daily copy of the database still refers to. Their files must be kept,
   * because they are needed if the database has to be restored. If the copy can't be read, returns all paths.
   */
  pathsAmong(paths: readonly string[]): ReadonlySet<string> {
    if (paths.length === 0 || !existsSync(this.#path)) return new Set()
    let file: Database.Database | undefined
    try {
      file = new Database(this.#path, { readonly: true })
      return new Set(file.prepare<[string], string>(storedPaths).pluck().all(JSON.stringify(paths)))
    } catch {
      return new Set(paths)
    } finally {
      file?.close()
    }
  }

  async #makeScheduled(): Promise<void> {
    try {
      const db = this.#db()
      if (db?.isOpen) purgeDeletedText(db, (now() - textRetention) as Instant)
      await this.make()
    } catch (error) {
      // Making the daily copy can fail, for example on a full disk. Then the previous copy stays.
      new Logger('DailyCopy').warning('Could not make the daily copy of the database', error)
    }
  }

  async make(): Promise<void> {
    const draft = this.#path + draftSuffix
    const db = this.#db()
    if (!db?.isOpen) return
    await ensureFreeSpace(dirname(draft), statSync(db.path).size)
    await db.backupTo(draft)
    try {
      if (!(await isDatabaseIntact(draft))) return db.onDamage()
      if (!hasUserEntries(draft)) return
      if (existsSync(this.#path) && mayLackEntries(draft, this.#path)) this.#keepPreviousCopy()
      renameSync(draft, this.#path)
      await fsyncFolder(dirname(this.#path))
    } finally {
      rmSync(draft, { force: true })
    }
  }

  /**
   * Renames the previous daily copy, so that the new one doesn't replace it. The user may have replaced the database by an
   * older file, so that newer entries exist only in the previous copy.
   */
  #keepPreviousCopy(): void {
    renameSync(this.#path, join(dirname(this.#path), `db.copy.${now()}.sqlite`))
  }
}

/**
 * Whether entries of the previous daily copy are missing in the new one. Rows are never deleted, not even when the user deletes
 * an entry for good. If the previous copy is damaged, this returns true to be safe.
 */
function mayLackEntries(copy: string, last: string): boolean {
  const file = new Database(copy, { readonly: true })
  try {
    file.prepare('ATTACH ? AS last').run(last)
    const missing =
      'SELECT 1 FROM last.vomo_diary_piece WHERE id NOT IN (SELECT id FROM main.vomo_diary_piece) LIMIT 1'
    return file.prepare(missing).get() !== undefined
  } catch {
    return true
  } finally {
    file.close()
  }
}
