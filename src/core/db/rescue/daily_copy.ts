import { existsSync, renameSync, rmSync, statSync } from 'node:fs'
import { dirname, join } from 'node:path'
import Database from 'better-sqlite3'
import { Logger } from '#common/logging/logger.ts'
import { machineTime, now } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import type { Millis } from '#common/time/millis.ts'
import { purgeDeletedText } from '#core/db/merge/purge_deleted_text.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { draftSuffix, fsyncFolder } from '#core/files/atomic_files.ts'
import { ensureFreeSpace } from '#core/files/free_space.ts'
import { hasOwnEntries } from './identify_database_file.ts'
import { isDatabaseIntact } from './is_database_intact.ts'

/** So long a device can be away, and still hear what an entry said that others have deleted for good. */
const keptFor = 90 * aDay

/** The person has paused by then, and the diary has brought its log back into its file. */
const rest = 5000

const storedPaths = `
  WITH wanted AS (SELECT value FROM json_each(?))
  SELECT path FROM diary_media WHERE deleted = 0 AND path IN wanted
  UNION SELECT thumbnail_path FROM diary_media WHERE deleted = 0 AND thumbnail_path IN wanted`

/**
 * A whole copy of the diary's file, made once a day. From it comes back what a damaged, emptied or lost file can't tell any
 * more. It is made and looked through in threads, so nobody waits for it, and only a sound one takes the place of the last.
 */
export class DailyCopy {
  readonly #path: string
  readonly #db: () => TableStore | undefined
  #isWanted = false
  #timer: NodeJS.Timeout | undefined

  constructor(path: string, db: () => TableStore | undefined) {
    this.#path = path
    this.#db = db
  }

  /** From now on there is one for each day. */
  begin(): void {
    this.#isWanted = true
    this.noteWrites()
  }

  /** The diary was opened, or somebody has written in it. */
  noteWrites(): void {
    if (!this.#isWanted) return
    clearTimeout(this.#timer)
    const copied = statSync(this.#path, { throwIfNoEntry: false })?.mtimeMs
    // Where the machine's clock was set back, the copy is of a day to come.
    const age = copied === undefined ? aDay : Math.abs(machineTime() - copied)
    this.#timer = setTimeout(() => void this.#makeSafely(), Math.max(aDay - age, rest)).unref()
  }

  /**
   * Which of some stored paths the copy still has: after the loss of the diary their files would be looked for. A copy that
   * can't be read may have all of them.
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

  async #makeSafely(): Promise<void> {
    try {
      const db = this.#db()
      if (db?.isOpen) purgeDeletedText(db, (now() - keptFor) as Millis)
      await this.make()
    } catch (error) {
      // On a full disk the last one stays.
      new Logger('DailyCopy').warning('Could not copy the diary', error)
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
      if (!hasOwnEntries(draft)) return
      if (existsSync(this.#path) && mayLackEntries(draft, this.#path)) this.#keepLast()
      renameSync(draft, this.#path)
      await fsyncFolder(dirname(this.#path))
    } finally {
      rmSync(draft, { force: true })
    }
  }

  /** Somebody has set the diary back to an older file, say. What was written since stands nowhere else. */
  #keepLast(): void {
    renameSync(this.#path, join(dirname(this.#path), `db.copy.${now()}.sqlite`))
  }
}

/** Entries never go from the file, also when they are deleted for good. Of a last copy with a bad spot nobody knows. */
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
