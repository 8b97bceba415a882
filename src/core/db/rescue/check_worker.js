// Reads the whole file of the diary and says whether it is sound, in a thread of its own. Written in plain JavaScript,
// because a thread starts from the file as it lies here.
import Database from 'better-sqlite3'
import { serveThread } from '#core/jobs/serve_thread.js'

/** Another program may have left a value that its column should not have. The diary can read it. */
const harmless = /^(ok$|CHECK constraint failed in |(NULL|NUMERIC|TEXT) value in )/

// A lost sector reads as zeros, which SQLite takes for a text like any other.
const holes = `SELECT id FROM vomo_diary_piece WHERE typeof(event) = 'text' AND instr(event, char(0))
  UNION SELECT id FROM vomo_diary_comment WHERE typeof(comment) = 'text' AND instr(comment, char(0))
  UNION SELECT id FROM vomo_diary_template WHERE typeof(template) = 'text' AND instr(template, char(0))
  UNION SELECT id FROM diary_entry_history WHERE instr(history, zeroblob(64))`

serveThread((/** @type {string} */ path) => {
  const db = new Database(path, { readonly: true })
  try {
    // The harmless ones must not use up the list.
    const findings = /** @type {{ integrity_check: string }[]} */ (db.pragma('integrity_check(10000)'))
    return findings.every((finding) => harmless.test(finding.integrity_check)) && !db.prepare(holes).get()
  } finally {
    db.close()
  }
})
