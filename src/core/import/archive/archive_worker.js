// Extracts media files in a worker thread: an archive may have 50,000 photos, and each takes a dozen system calls.
import { serveThread } from '#core/jobs/serve_thread.js'
import { extractFiles } from './extract_files.js'

/** @import { ExtractRequest } from './archive_thread.ts' */

serveThread((/** @type {ExtractRequest} */ { folder, wanted }) => extractFiles(folder, wanted))
