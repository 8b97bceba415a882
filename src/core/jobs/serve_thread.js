// Used by all worker threads. Their files are plain JavaScript, because a thread starts from its file without a build.
import { parentPort } from 'node:worker_threads'

/** @import { SerializedError } from './thread.ts' */

/**
 * Calls `answerOf` for each question that `Thread` sends, and sends back the answer.
 * @template Question
 * @param {(question: Question) => unknown} answerOf
 */
export function serveThread(answerOf) {
  parentPort?.on('message', async ({ id, question }) => {
    try {
      parentPort?.postMessage({ id, answer: await answerOf(question) })
    } catch (error) {
      parentPort?.postMessage({ id, fault: serializeError(error) })
    }
  })
}

/**
 * @param {any} error
 * @returns {SerializedError}
 */
export const serializeError = ({ message, code, reason }) => ({ message: String(message), code, reason })
