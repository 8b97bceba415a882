// For the files of threads, which are written in plain JavaScript: a thread starts from its file as it lies there.
import { parentPort } from 'node:worker_threads'

/** @import { SerializedError } from './thread.ts' */

/**
 * Answers what `Thread` asks.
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
