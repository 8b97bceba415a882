// Brings what stands in the log of the diary's file back into it, in a thread of its own. Whoever writes meanwhile goes on.
import Database from 'better-sqlite3'
import { serveThread } from '#core/jobs/serve_thread.js'

serveThread((/** @type {string} */ path) => {
  const db = new Database(path)
  try {
    db.pragma('wal_checkpoint(PASSIVE)')
  } finally {
    db.close()
  }
})
