// Adds rows to the diary's file, in a thread of its own: an old diary brings a hundred thousand.
import { answerQuestions } from '#core/jobs/answer_questions.js'
import { bound, openFile } from './open_file.js'

/** @import { Additions } from './adding_thread.ts' */

/** Saves of the person go first, and a merge takes a while. */
const patience = 10_000

answerQuestions((/** @type {Additions} */ { path, statements }) => {
  const file = openFile(path, patience)
  const addAll = file.transaction(() => {
    for (const { sql, width, values } of statements) {
      const add = file.prepare(sql)
      for (let at = 0; at < values.length; at += width) add.run(values.slice(at, at + width).map(bound))
    }
  })
  try {
    addAll.immediate()
  } finally {
    file.close()
  }
})
