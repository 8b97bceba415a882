// Copies the diary's file, in a thread of its own: forty megabytes take a moment until they are safe on the disk.
import Database from 'better-sqlite3'
import { serveThread } from '#core/jobs/serve_thread.js'

/** @import { Copy } from './connection.ts' */

// All at once: a copy that somebody writes into on the way would begin anew.
const allPages = 2 ** 31 - 1

serveThread(async (/** @type {Copy} */ { from, to }) => {
  const db = new Database(from, { readonly: true })
  try {
    await db.backup(to, { progress: () => allPages })
  } finally {
    db.close()
  }
  // One file, whole by itself: whoever reads it needs no log beside it.
  const copy = new Database(to)
  copy.pragma('journal_mode = DELETE')
  copy.close()
})
