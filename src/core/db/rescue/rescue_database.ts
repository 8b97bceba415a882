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
import { classifyError } from '#common/errors/error_reason.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import { AppDb } from '#core/db/app_db.ts'
import { migrate } from '#core/db/schema.ts'
import { draftSuffix, fsyncFolderSync } from '#core/files/atomic_files.ts'
import { copyAndFsync, fsyncFile } from '#core/files/copy_and_fsync.ts'
import { hasContentSync } from '#core/files/has_content.ts'
import { removeDatabase } from './remove_database.ts'
import { repairCreateTableSql } from './repair_create_table_sql.ts'
import { isCausedByDamage, type SalvageOptions, salvageRows } from './salvage_rows.ts'
import { removeWalRecoveryBackup, walRecoveryBackupPath } from './wal_recovery_backup.ts'

interface Rescued {
  /** Path under which the old database file was kept; empty if there was no file. */
  readonly kept: string
  /** Calendar days of the entries that couldn't be restored. */
  readonly days: readonly CalendarDay[]
}

/** Thrown if neither the database file nor a copy of it contains readable data of a diary. */
export class NothingToRescue extends Error {}

/**
 * Replaces a damaged, lost or foreign database by a new file. The new file contains the data of the daily copy and all that can
 * be read from the old file. `isOther`: the old file is undamaged, but isn't the database of this diary. The database must not
 * be open. If the rescue is interrupted, the next one starts from the beginning.
 */
export function rescueDatabase(path: string, copy: string, isOther = false): Rescued {
  const draft = path + draftSuffix
  removeDatabase(draft)
  try {
    let hasCopy = false
    // There can be two backups: the daily copy, and the one made before SQLite applied a WAL. If both exist, the rows of the
    // second are merged into the first.
    for (const known of [copy, walRecoveryBackupPath(path)].filter(existsSync)) {
      if (hasCopy) copyReadableRows(known, draft, { hasCopy, isOther: false })
      else hasCopy = createFromCopy(known, draft)
    }
    const isThere = hasContentSync(path)
    const days = isThere ? copyReadableRows(path, draft, { hasCopy, isOther }) : []
    if (!existsSync(draft)) throw new NothingToRescue('Neither the database nor its copy can be read')
    if (!hasCopy && !migrateAndCheck(draft))
      throw new NothingToRescue('The readable data is no diary database')
    fsyncFile(draft)
    // The next steps separate the damaged file from its WAL. If the app is killed then, the next rescue finds the new database as
    // a backup.
    const rescued = walRecoveryBackupPath(path)
    renameSync(draft, rescued)
    const kept = isThere ? preserveDamagedFile(path) : ''
    for (const left of [`${path}-wal`, `${path}-shm`]) rmSync(left, { force: true })
    renameSync(rescued, path)
    fsyncFolderSync(dirname(path))
    removeWalRecoveryBackup(path)
    return { kept, days }
  } finally {
    removeDatabase(draft)
  }
}

/** Creates the new database from a backup, which may itself be damaged. Returns false if nothing in the backup was readable. */
function createFromCopy(copy: string, draft: string): boolean {
  try {
    copyFileSync(copy, draft)
    // The app may have been updated since the backup was made, so the schema of the backup is updated too.
    if (migrateAndCheck(draft)) return true
  } catch (error) {
    if (!isCausedByDamage(error)) throw error
  }
  removeDatabase(draft)
  try {
    copyReadableRows(copy, draft, { hasCopy: false, isOther: false })
    return true
  } catch (error) {
    if (classifyError(error) === 'errorNoSpace') throw error
    removeDatabase(draft)
    return false
  }
}

/** Updates the schema of a database file, and returns whether the file is undamaged. */
function migrateAndCheck(draft: string): boolean {
  const db = new AppDb(draft)
  try {
    migrate(db)
    // `quick_check` would miss an index that doesn't match its table. Writing to that makes SQLite fail.
    return db.get<{ integrity_check: string }>('PRAGMA integrity_check')?.integrity_check === 'ok'
  } finally {
    db.close()
  }
}

function copyReadableRows(path: string, draft: string, options: SalvageOptions): CalendarDay[] {
  const file = new Database(draft)
  try {
    // The new database is still a temporary file. It needs no WAL and no fsync for each write, because it is flushed once at
    // the end.
    file.pragma('journal_mode = DELETE')
    file.pragma('synchronous = OFF')
    // Foreign keys are off, because the row of a photo may be readable although the row of its entry isn't.
    file.pragma('foreign_keys = OFF')
    // Without unsafe mode and `writable_schema`, SQLite refuses to read anything from a file that is truncated or has one
    // damaged table definition.
    file.unsafeMode()
    file.pragma('writable_schema = ON')
    const days = salvageWithRepairedTables(file, path, options)
    if (!hasRows(file)) throw new Error('The damaged database has no readable row')
    return days
  } finally {
    file.close()
  }
}

/**
 * Copies the readable rows of a damaged database. Reading any row needs the table definitions at the start of the file. If they
 * are damaged, this tries again with those of the daily copy, because they rarely change. Without a copy, only the tables with
 * a damaged definition are lost.
 */
function salvageWithRepairedTables(
  file: Database.Database,
  path: string,
  options: SalvageOptions,
): CalendarDay[] {
  const { hasCopy } = options
  const other = `${file.name}-other`
  const repair = () =>
    hasCopy ? replaceTableDefinitions(file, path, other) : repairTableDefinitions(path, other)
  let failure: unknown
  for (const prepare of hasHiddenPages(path) ? [repair] : [() => path, repair]) {
    try {
      return salvageRows(file, prepare(), options)
    } catch (error) {
      if (!isCausedByDamage(error)) throw error
      failure = error
    } finally {
      removeDatabase(other)
    }
  }
  if (hasCopy) return []
  throw failure
}

/** Whether the page count in the header is too small. SQLite doesn't read any page after it. */
function hasHiddenPages(path: string): boolean {
  const content = readFileSync(path)
  return content.length > 100 && content.readUInt32BE(28) * content.readUInt16BE(16) < content.length
}

function replaceTableDefinitions(sound: Database.Database, damaged: string, target: string): string {
  const pages = sound.prepare("SELECT pageno FROM dbstat WHERE name = 'sqlite_schema'").pluck().all()
  const soundContent = readFileSync(sound.name)
  const size = soundContent.readUInt16BE(16)
  // Zero here makes the page count in the header of the SQLite file invalid, so that SQLite uses the file size.
  soundContent.writeUInt32BE(0, 92)
  copyWithWal(damaged, target)
  const file = openSync(target, 'r+')
  try {
    for (const page of pages as number[])
      writeSync(file, soundContent, (page - 1) * size, size, (page - 1) * size)
  } finally {
    closeSync(file)
  }
  return target
}

/** Copies a database with its WAL, which contains the latest changes if the app was killed. */
function copyWithWal(path: string, target: string): void {
  copyFileSync(path, target)
  if (existsSync(`${path}-wal`)) copyFileSync(`${path}-wal`, `${target}-wal`)
}

/**
 * Replaces the first 60 bytes of a damaged SQLite file by those of a new one. They differ only in numbers that SQLite doesn't
 * need to read rows.
 */
function repairHeader(path: string): void {
  const sample = new Database(':memory:')
  sample.exec('CREATE TABLE sample (id)')
  const header = sample.serialize().subarray(0, 60)
  sample.close()
  // Without a page count in the header, SQLite uses the file size.
  header.writeUInt32BE(0, 28)
  const file = openSync(path, 'r+')
  try {
    writeSync(file, header, 0, header.length, 0)
  } finally {
    closeSync(file)
  }
}

/**
 * Repairs the header and the table definitions in a copy of a damaged database. Definitions that can't be read are removed,
 * because SQLite ignores all tables after them.
 */
function repairTableDefinitions(damaged: string, target: string): string {
  copyWithWal(damaged, target)
  repairHeader(target)
  const file = new Database(target)
  try {
    file.unsafeMode()
    file.pragma('writable_schema = ON')
    const definition = file.prepare<unknown[], { name: string; sql: string | null }>(
      'SELECT * FROM sqlite_schema WHERE rowid = ?',
    )
    const change = file.prepare('UPDATE sqlite_schema SET sql = ? WHERE rowid = ?')
    for (const row of file.prepare('SELECT rowid FROM sqlite_schema').pluck().all()) {
      try {
        const { name = '', sql } = definition.get(row) ?? {}
        if (sql) change.run(repairCreateTableSql(name, sql), row)
      } catch {
        file.prepare('DELETE FROM sqlite_schema WHERE rowid = ?').run(row)
      }
    }
  } finally {
    file.close()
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
 * Keeps the damaged database file under a second name, since some disks can read tomorrow what they can't read today. Its WAL
 * is moved away too, because it would damage the new database. Returns the path of the kept file.
 */
export function preserveDamagedFile(path: string): string {
  const kept = join(dirname(path), `db.damaged.${now()}.sqlite`)
  try {
    linkSync(path, kept)
  } catch {
    // Memory cards (FAT) don't support hard links, so the file is copied.
    copyAndFsync(path, kept)
  }
  if (hasContentSync(`${path}-wal`)) renameSync(`${path}-wal`, `${kept}-wal`)
  return kept
}
