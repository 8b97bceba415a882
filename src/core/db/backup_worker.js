// Worker thread that copies the database, because writing 40 MB to the disk would block the main thread for a while.
import Database from 'better-sqlite3'
import { serveThread } from '#core/jobs/serve_thread.js'

/** @import { BackupRequest } from './connection.ts' */

// Number of pages that a backup copies in one step: all of them. SQLite restarts a stepwise backup whenever somebody writes in
// between.
const allPages = 2 ** 31 - 1

serveThread(async (/** @type {BackupRequest} */ { from, to }) => {
  const db = new Database(from, { readonly: true })
  try {
    await db.backup(to, { progress: () => allPages })
  } finally {
    db.close()
  }
  // Turns WAL mode off in the copy of the database, so that it is complete without a WAL file.
  const copy = new Database(to)
  copy.pragma('journal_mode = DELETE')
  copy.close()
})
