import {
  closeSync,
  copyFileSync,
  existsSync,
  linkSync,
  openSync,
  readFileSync,
  renameSync,
  rmSync,
  writeSync,
} from 'node:fs'
import { dirname, join } from 'node:path'
import Database from 'better-sqlite3'
import { reasonOf } from '#common/errors/error_reason.ts'
import { now } from '#common/time/clock.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { AppDb } from '#core/db/app_db.ts'
import { migrate } from '#core/db/schema.ts'
import { draftSuffix, fsyncFolderSync } from '#core/files/atomic_files.ts'
import { copyAndFsync, fsyncFile } from '#core/files/copy_and_fsync.ts'
import { hasContentNow } from '#core/files/has_content.ts'
import { preWalBackupPath, removePreWalBackup } from './pre_wal_backup.ts'
import { removeDatabase } from './remove_database.ts'
import { isRubbish, salvageRows } from './salvage_rows.ts'

interface Rescued {
  /** Where the file is that was there; empty when there was none. */
  readonly kept: string
  /** Days of which entries are lost. */
  readonly days: readonly DayMs[]
}

/** Neither the file nor a copy of it has anything of a diary that can be read. */
export class NothingToRescue extends Error {}

/**
 * Puts a new file in the place of one that is damaged, lost or another diary's. It has all that the daily copy has, and all
 * that can be read of the file. `isOther`: this was never damaged, and is not the diary of the copy. Nobody may have the file
 * open. Killed on the way, it begins anew.
 */
export function rescueFile(path: string, copy: string, isOther = false): Rescued {
  const draft = path + draftSuffix
  removeDatabase(draft)
  try {
    let hasCopy = false
    // The later one goes over the earlier one.
    for (const known of [copy, preWalBackupPath(path)].filter(existsSync)) {
      if (hasCopy) takeReadable(known, draft, { hasCopy, isOther: false })
      else hasCopy = beginWith(known, draft)
    }
    const isThere = hasContentNow(path)
    const days = isThere ? takeReadable(path, draft, { hasCopy, isOther }) : []
    if (!existsSync(draft)) throw new NothingToRescue('Its copy can’t be read either')
    if (!hasCopy && !isOfNow(draft)) throw new NothingToRescue('What can be read of it is no diary')
    fsyncFile(draft)
    const kept = isThere ? preserveDamagedFile(path) : ''
    for (const left of [`${path}-wal`, `${path}-shm`]) rmSync(left, { force: true })
    renameSync(draft, path)
    fsyncFolderSync(dirname(path))
    removePreWalBackup(path)
    return { kept, days }
  } finally {
    removeDatabase(draft)
  }
}

/** Makes a new file with what the copy has, which may have a bad spot of its own. Answers whether there was anything. */
function beginWith(copy: string, draft: string): boolean {
  try {
    copyFileSync(copy, draft)
    // The diary's own file may have been brought up to date since.
    if (isOfNow(draft)) return true
  } catch (error) {
    if (!isRubbish(error)) throw error
  }
  removeDatabase(draft)
  try {
    takeReadable(copy, draft, { hasCopy: false, isOther: false })
    return true
  } catch (error) {
    if (reasonOf(error) === 'errorNoSpace') throw error
    removeDatabase(draft)
    return false
  }
}

/** Brings it to the version of now, and answers whether it is whole. */
function isOfNow(draft: string): boolean {
  const db = new AppDb(draft)
  try {
    migrate(db)
    return db.get<{ quick_check: string }>('PRAGMA quick_check')?.quick_check === 'ok'
  } finally {
    db.close()
  }
}

function takeReadable(
  path: string,
  draft: string,
  { hasCopy, isOther }: { readonly hasCopy: boolean; readonly isOther: boolean },
): DayMs[] {
  const file = new Database(draft)
  try {
    // One file alone, which is flushed at the end.
    file.pragma('journal_mode = DELETE')
    file.pragma('synchronous = OFF')
    // An entry may be lost whose photos are not.
    file.pragma('foreign_keys = OFF')
    // Else a file that ends too early, or damaged words about one table, would keep SQLite from all of it.
    file.unsafeMode()
    file.pragma('writable_schema = ON')
    if (hasCopy) return takeWithCopy(file, path, isOther)
    const days = salvageRows(file, path, isOther)
    if (!hasRows(file)) throw new Error('No row of it can be read')
    return days
  } finally {
    file.close()
  }
}

/**
 * What the file says of its tables is needed for all else, and is the same for years: the copy's does as well. Where even that
 * doesn't help, the copy itself has to do.
 */
function takeWithCopy(file: Database.Database, path: string, isOther: boolean): DayMs[] {
  const other = `${file.name}-other`
  for (const begin of [() => path, () => withTablesOf(file, path, other)]) {
    try {
      return salvageRows(file, begin(), isOther)
    } catch (error) {
      if (!isRubbish(error)) throw error
    } finally {
      removeDatabase(other)
    }
  }
  return []
}

function withTablesOf(sound: Database.Database, damaged: string, target: string): string {
  const pages = sound.prepare("SELECT pageno FROM dbstat WHERE name = 'sqlite_schema'").pluck().all()
  const whole = readFileSync(sound.name)
  const size = whole.readUInt16BE(16)
  // How many pages there are SQLite then sees by the file itself.
  whole.writeUInt32BE(0, 92)
  copyFileSync(damaged, target)
  const file = openSync(target, 'r+')
  try {
    for (const page of pages as number[]) writeSync(file, whole, (page - 1) * size, size, (page - 1) * size)
  } finally {
    closeSync(file)
  }
  return target
}

const hasRows = (file: Database.Database): boolean =>
  file
    .prepare("SELECT name FROM sqlite_schema WHERE type = 'table'")
    .pluck()
    .all()
    .some((name) => file.prepare(`SELECT 1 FROM "${name}"`).get())

/**
 * Gives the file a second name, and its log too, which would damage the file that comes next. Some disks read on another day
 * what they can't read today. Answers the name.
 */
export function preserveDamagedFile(path: string): string {
  const kept = join(dirname(path), `db.damaged.${now()}.sqlite`)
  try {
    linkSync(path, kept)
  } catch {
    // Memory cards know one name for a file.
    copyAndFsync(path, kept)
  }
  if (hasContentNow(`${path}-wal`)) renameSync(`${path}-wal`, `${kept}-wal`)
  return kept
}
