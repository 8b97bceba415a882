// Takes photos out of an archive, in a thread of its own: people bring fifty thousand, and each costs a dozen calls to the
// system.
import { answerQuestions } from '#core/jobs/answer_questions.js'
import { takeFiles } from './take_files.js'

/** @import { Question } from './archive_thread.ts' */

answerQuestions((/** @type {Question} */ { folder, wanted }) => takeFiles(folder, wanted))
