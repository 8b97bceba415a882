// Worker thread that inserts rows into the database. An import from another diary app can bring a hundred thousand.
import { serveThread } from '#core/jobs/serve_thread.js'
import { openFile, toSqlValue } from './open_file.js'

/** @import { BulkInsertRequest } from './bulk_insert_thread.ts' */

/**
 * Time in ms for which an insert waits for the write lock of the database. It is long, because saves by the user go first, and
 * a merge can hold the lock for a while.
 */
const busyTimeout = 10_000

serveThread((/** @type {BulkInsertRequest} */ { path, statements }) => {
  const file = openFile(path, busyTimeout)
  const addAll = file.transaction(() => {
    for (const { sql, columnCount, values } of statements) {
      const add = file.prepare(sql)
      for (let at = 0; at < values.length; at += columnCount)
        add.run(values.slice(at, at + columnCount).map(toSqlValue))
    }
  })
  try {
    addAll.immediate()
  } finally {
    file.close()
  }
})
