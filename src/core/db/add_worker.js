// Adds rows to the diary's file, in a thread of its own: an old diary brings a hundred thousand.
import { serveThread } from '#core/jobs/serve_thread.js'
import { openFile, toSqlValue } from './open_file.js'

/** @import { Additions } from './bulk_insert_thread.ts' */

/** Saves of the person go first, and a merge takes a while. */
const patience = 10_000

serveThread((/** @type {Additions} */ { path, statements }) => {
  const file = openFile(path, patience)
  const addAll = file.transaction(() => {
    for (const { sql, width, values } of statements) {
      const add = file.prepare(sql)
      for (let at = 0; at < values.length; at += width) add.run(values.slice(at, at + width).map(toSqlValue))
    }
  })
  try {
    addAll.immediate()
  } finally {
    file.close()
  }
})
