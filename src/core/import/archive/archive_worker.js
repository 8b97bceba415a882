// Takes photos out of an archive, in a thread of its own: people bring fifty thousand, and each costs a dozen calls to the
// system.
import { serveThread } from '#core/jobs/serve_thread.js'
import { extractFiles } from './extract_files.js'

/** @import { Question } from './archive_thread.ts' */

serveThread((/** @type {Question} */ { folder, wanted }) => extractFiles(folder, wanted))
