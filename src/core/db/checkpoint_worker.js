// Worker thread that copies the WAL into the database file (a checkpoint). Other threads can write to the database meanwhile.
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
