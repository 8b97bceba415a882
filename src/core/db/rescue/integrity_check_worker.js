// Worker thread that checks the whole database file for damage. It is plain JavaScript, because a thread starts from this file
// without a build.
import Database from 'better-sqlite3'
import { serveThread } from '#core/jobs/serve_thread.js'
import { defineIsDamagedFunction } from './define_is_damaged_function.js'

/**
 * Matches findings of SQLite's integrity check that are no damage: values of a wrong type that another program may have stored.
 * The app can read them.
 */
const harmlessFinding = /^(ok$|CHECK constraint failed in |(NULL|NUMERIC|TEXT) value in )/

const damagedTexts = `SELECT id FROM vomo_diary_piece WHERE typeof(event) = 'text' AND is_damaged(CAST(event AS BLOB))
  UNION SELECT id FROM vomo_diary_comment WHERE typeof(comment) = 'text' AND is_damaged(CAST(comment AS BLOB))
  UNION SELECT id FROM vomo_diary_template WHERE typeof(template) = 'text' AND is_damaged(CAST(template AS BLOB))
  UNION SELECT id FROM diary_entry_history WHERE instr(history, zeroblob(64))`

serveThread((/** @type {string} */ path) => {
  const db = new Database(path, { readonly: true })
  try {
    defineIsDamagedFunction(db)
    // The limit of 10,000 findings is high, because harmless findings count too.
    const findings = /** @type {{ integrity_check: string }[]} */ (db.pragma('integrity_check(10000)'))
    return (
      findings.every((finding) => harmlessFinding.test(finding.integrity_check)) &&
      !db.prepare(damagedTexts).get()
    )
  } finally {
    db.close()
  }
})
