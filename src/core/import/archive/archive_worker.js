// Reads the files of an archive, in a thread of its own: people bring fifty thousand photos, and each costs a dozen calls
// to the system. Written in plain JavaScript, because a thread starts from the file as it lies here.
import { parentPort } from 'node:worker_threads'
import { faultOf } from './fault_of.js'
import { contentOf } from './packed_content.js'
import { takeFiles } from './take_files.js'

/**
 * @import { Question } from './archive_thread.ts'
 * @import { PackedFile } from './archived_file.ts'
 */

parentPort?.on('message', async (/** @type {Question} */ { id, read, folder = '', wanted = [] }) => {
  try {
    const answer = read ? await bytesOf(read) : await takeFiles(folder, wanted)
    parentPort?.postMessage({ id, answer })
  } catch (error) {
    parentPort?.postMessage({ id, fault: faultOf(error) })
  }
})

/** @param {PackedFile} file */
async function bytesOf(file) {
  /** @type {Uint8Array[]} */
  const pieces = []
  for await (const piece of contentOf(file)) pieces.push(Uint8Array.from(piece))
  return Buffer.concat(pieces)
}
