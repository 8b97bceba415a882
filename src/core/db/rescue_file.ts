import { copyFileSync, renameSync, rmSync, statSync } from 'node:fs'
import { dirname, join } from 'node:path'
import Database from 'better-sqlite3'
import { now } from '#common/time/clock.ts'
import { draftMark } from '#core/files/write_whole.ts'
import { isDamage } from './connection.ts'

/** Also those that only other versions know, but none of SQLite's own. */
const tablesOfFile =
  "SELECT name, sql FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite~_%' ESCAPE '~'"

/**
 * Puts a new file with all that can be read of a damaged one in its place: one bad spot would otherwise end every list
 * that comes by it. Nobody may have the file open. Answers where the damaged one is kept.
 */
export function rescueFile(path: string): string {
  const draft = path + draftMark
  const kept = join(dirname(path), `db.damaged.${now()}.sqlite`)
  rmSync(draft, { force: true })
  try {
    writeReadable(path, draft)
    // What stands there belongs to the damaged file, and would damage the new one.
    const { size = 0 } = statSync(`${path}-wal`, { throwIfNoEntry: false }) ?? {}
    if (size > 0) throw new Error('Some of it stands in its log only')
    copyFileSync(path, kept)
    renameSync(draft, path)
  } finally {
    rmSync(draft, { force: true })
  }
  return kept
}

function writeReadable(path: string, draft: string): void {
  const damaged = new Database(path).defaultSafeIntegers()
  const fresh = new Database(draft)
  try {
    // An entry may be lost whose photos are not.
    fresh.pragma('foreign_keys = OFF')
    damaged.pragma('wal_checkpoint(TRUNCATE)')
    fresh.transaction(() => {
      const tables = damaged.prepare(tablesOfFile).all()
      for (const { name, sql } of tables as { name: string; sql: string }[]) {
        fresh.exec(sql)
        takeRows(damaged, fresh, name)
      }
      fresh.pragma(`user_version = ${damaged.pragma('user_version', { simple: true })}`)
    })()
  } finally {
    damaged.close()
    fresh.close()
  }
}

function takeRows(damaged: Database.Database, fresh: Database.Database, table: string): void {
  const columns = fresh.prepare(`SELECT * FROM "${table}"`).columns()
  const read = damaged.prepare(`SELECT * FROM "${table}" WHERE rowid = ?`).raw()
  const write = fresh.prepare(`INSERT OR IGNORE INTO "${table}" VALUES (${columns.map(() => '?')})`)
  for (const rowid of rowsOf(damaged, table)) {
    unlessDamaged(() => {
      const row = read.get(rowid)
      if (row) write.run(row)
    })
  }
}

/** The table and the index of its keys both name the rows, and each can be read from its two ends up to a bad spot. */
function rowsOf(damaged: Database.Database, table: string): ReadonlySet<unknown> {
  const rows = new Set<unknown>()
  const key = damaged.prepare('SELECT name FROM pragma_table_info(?) WHERE pk').pluck().get(table)
  for (const way of ['NOT INDEXED ORDER BY rowid', `ORDER BY "${key}"`]) {
    for (const end of ['ASC', 'DESC']) {
      unlessDamaged(() => {
        const found = damaged.prepare(`SELECT rowid FROM "${table}" ${way} ${end}`).pluck()
        for (const rowid of found.iterate()) rows.add(rowid)
      })
    }
  }
  return rows
}

function unlessDamaged(read: () => void): void {
  try {
    read()
  } catch (error) {
    if (!isDamage(error)) throw error
  }
}
