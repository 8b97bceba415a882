import { existsSync, statSync } from 'node:fs'
import Database from 'better-sqlite3'
import { oldTime } from '#core/db/seed/old_time.ts'

/** Entries that every new diary begins with say nothing of whose it is. */
const isOwn = "id NOT LIKE 'calvorin_diary_%'"

/**
 * What lies where the diary's file should be. A power cut can leave an empty one, and another program, or a hand that slips,
 * can put something else there: each would look like a new diary. Rows never go, also when entries do, so the diary still has
 * some of those that its copy has. A damaged file counts as ours.
 */
export function identifyDatabaseFile(path: string, copy: string): 'the diary' | 'nothing' | 'something else' {
  if (!statSync(path, { throwIfNoEntry: false })?.size) return 'nothing'
  let file: Database.Database | undefined
  try {
    file = new Database(path, { readonly: true })
    const tables = file.prepare("SELECT name FROM sqlite_schema WHERE type = 'table'").pluck().all()
    if (tables.length === 0) return 'nothing'
    if (!tables.includes('vomo_diary_piece')) return 'something else'
    return existsSync(copy) && isExchanged(file, copy) ? 'something else' : 'the diary'
  } catch {
    return 'the diary'
  } finally {
    file?.close()
  }
}

function isExchanged(file: Database.Database, copy: string): boolean {
  const known = new Database(copy, { readonly: true })
  try {
    const isHere = file.prepare('SELECT 1 FROM vomo_diary_piece WHERE id = ?')
    let hasOwn = false
    for (const id of known.prepare(`SELECT id FROM vomo_diary_piece WHERE ${isOwn}`).pluck().iterate()) {
      if (isHere.get(id)) return false
      hasOwn = true
    }
    return hasOwn
  } finally {
    known.close()
  }
}

/** Whether somebody has written in it: a new diary has nothing that could be lost. */
export function hasOwnEntries(path: string): boolean {
  const file = new Database(path, { readonly: true })
  try {
    const begun = `SELECT 1 FROM vomo_diary_piece WHERE ${isOwn} OR update_time > ? LIMIT 1`
    return file.prepare(begun).get(oldTime()) !== undefined
  } finally {
    file.close()
  }
}
