// Reads the files of an archive, in a thread of its own: people bring fifty thousand photos, and each costs a dozen calls
// to the system.
import { answerQuestions } from '#core/jobs/answer_questions.js'
import { contentOf } from './packed_content.js'
import { takeFiles } from './take_files.js'

/**
 * @import { Question } from './archive_thread.ts'
 * @import { PackedFile } from './archived_file.ts'
 */

answerQuestions((/** @type {Question} */ question) =>
  'read' in question ? bytesOf(question.read) : takeFiles(question.folder, question.wanted),
)

/** @param {PackedFile} file */
async function bytesOf(file) {
  /** @type {Uint8Array[]} */
  const pieces = []
  for await (const piece of contentOf(file)) pieces.push(Uint8Array.from(piece))
  return Buffer.concat(pieces)
}
