// Worker thread that checks the whole database file for damage. It is plain JavaScript, because a thread starts from this file
// without a build.
import Database from 'better-sqlite3'
import { serveThread } from '#core/jobs/serve_thread.js'

/** Wrong types that another program may have stored. The app can read such values. */
const harmlessFinding = /^(ok$|CHECK constraint failed in |(NULL|NUMERIC|TEXT) value in )/

// A lost disk sector reads as zeros, which SQLite accepts as part of a text.
const textsWithLostBytes = `SELECT id FROM vomo_diary_piece WHERE typeof(event) = 'text' AND instr(event, char(0))
  UNION SELECT id FROM vomo_diary_comment WHERE typeof(comment) = 'text' AND instr(comment, char(0))
  UNION SELECT id FROM vomo_diary_template WHERE typeof(template) = 'text' AND instr(template, char(0))
  UNION SELECT id FROM diary_entry_history WHERE instr(history, zeroblob(64))`

serveThread((/** @type {string} */ path) => {
  const db = new Database(path, { readonly: true })
  try {
    // The limit is high, because harmless findings count too.
    const findings = /** @type {{ integrity_check: string }[]} */ (db.pragma('integrity_check(10000)'))
    return (
      findings.every((finding) => harmlessFinding.test(finding.integrity_check)) &&
      !db.prepare(textsWithLostBytes).get()
    )
  } finally {
    db.close()
  }
})
