import { existsSync, statSync } from 'node:fs'
import Database from 'better-sqlite3'
import { oldTime } from '#core/db/seed/built_in_update_time.ts'

/**
 * SQL condition that leaves out the welcome entries. Every new diary has the same ones, so they don't tell two diaries apart.
 */
const isUserEntry = "id NOT LIKE 'calvorin_diary_%'"

/**
 * Returns whether the file at `path` is the database of this diary, is missing or empty, or is something else. A power cut can
 * leave an empty file, and the user or another program can put a different file there. Both would look like a new diary. The
 * database of this diary still has some entries of the daily copy, because rows are never deleted. A damaged file counts as the
 * database of this diary.
 */
export function checkDatabaseIdentity(
  path: string,
  copy: string,
): 'the diary' | 'nothing' | 'something else' {
  if (!statSync(path, { throwIfNoEntry: false })?.size) return 'nothing'
  let file: Database.Database | undefined
  try {
    file = new Database(path, { readonly: true })
    const tables = file.prepare("SELECT name FROM sqlite_schema WHERE type = 'table'").pluck().all()
    if (tables.length === 0) return 'nothing'
    if (!tables.includes('vomo_diary_piece')) return 'something else'
    return existsSync(copy) && isOtherDiary(file, copy) ? 'something else' : 'the diary'
  } catch {
    return 'the diary'
  } finally {
    file?.close()
  }
}

function isOtherDiary(file: Database.Database, copy: string): boolean {
  const known = new Database(copy, { readonly: true })
  try {
    const isHere = file.prepare('SELECT 1 FROM vomo_diary_piece WHERE id = ?')
    let hasOwn = false
    for (const id of known
      .prepare(`SELECT id FROM vomo_diary_piece WHERE ${isUserEntry}`)
      .pluck()
      .iterate()) {
      if (isHere.get(id)) return false
      hasOwn = true
    }
    return hasOwn
  } finally {
    known.close()
  }
}

/** Whether the user has added or changed an entry in this database. A new diary has nothing that could be lost. */
export function hasUserEntries(path: string): boolean {
  const file = new Database(path, { readonly: true })
  try {
    const userContent = `SELECT 1 FROM vomo_diary_piece WHERE ${isUserEntry} OR update_time > ? LIMIT 1`
    return file.prepare(userContent).get(oldTime()) !== undefined
  } finally {
    file.close()
  }
}
