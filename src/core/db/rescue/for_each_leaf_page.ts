import { closeSync, openSync, writeFileSync, writeSync } from 'node:fs'
import type Database from 'better-sqlite3'
import { removeDatabase } from './remove_database.ts'

/** First byte of an SQLite page that contains rows of a table (a leaf page). */
const leafType = 13

/**
 * Returns the numbers of all free pages of an SQLite file. They are listed on some of the free pages, and each of these leads to
 * the next one.
 */
function listFreePages(content: Buffer, pageSize: number): ReadonlySet<number> {
  const free = new Set<number>()
  let page = content.readUInt32BE(32)
  while (page > 0 && page * pageSize <= content.length && !free.has(page)) {
    free.add(page)
    const start = (page - 1) * pageSize
    const end = Math.min(start + 8 + 4 * content.readUInt32BE(start + 4), start + pageSize)
    for (let at = start + 8; at < end; at += 4) free.add(content.readUInt32BE(at))
    page = content.readUInt32BE(start)
  }
  return free
}

/**
 * Makes rows readable although a page that leads to them is damaged: in a copy of the attached database `damaged`, each leaf
 * page in turn becomes the only page of the table. `content` is the content of `damaged`. `prepare` is called when the copy is
 * attached as `leaf`. It returns the function that is called for each page. Leaf pages of other tables are read too, so this
 * function must check the rows.
 */
export function forEachLeafPage(
  file: Database.Database,
  content: Buffer,
  table: string,
  prepare: () => () => void,
): void {
  const rootOf = file.prepare("SELECT rootpage FROM damaged.sqlite_schema WHERE type = 'table' AND name = ?")
  const root = rootOf.pluck().get(table) as number | undefined
  if (!root) return
  const pageSize = Number(file.pragma('damaged.page_size', { simple: true }))
  // Free pages may contain deleted rows and old versions of rows, because earlier app versions didn't overwrite them.
  const freePages = listFreePages(content, pageSize)
  // The copy has no WAL.
  content.fill(1, 18, 20)
  const path = `${file.name}-leaf`
  try {
    writeFileSync(path, content, { mode: 0o600 })
    file.prepare('ATTACH ? AS leaf').run(path)
    const copy = openSync(path, 'r+')
    try {
      const readPage = prepare()
      for (let start = pageSize; start < content.length; start += pageSize) {
        if (content[start] !== leafType || freePages.has(start / pageSize + 1)) continue
        writeSync(copy, content, start, pageSize, (root - 1) * pageSize)
        // SQLite only reads the file again if the change counter in its header has changed.
        content.writeUInt32BE((content.readUInt32BE(24) + 1) >>> 0, 24)
        writeSync(copy, content, 24, 4, 24)
        readPage()
      }
    } finally {
      closeSync(copy)
      file.exec('DETACH leaf')
    }
  } finally {
    removeDatabase(path)
  }
}
