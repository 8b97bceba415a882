import { isCorruptionError } from '#core/db/connection.ts'
import { Thread } from '#core/jobs/thread.ts'

/** Checks a whole database file for damage, in a worker thread. */
export async function isDatabaseIntact(path: string): Promise<boolean> {
  const thread = new Thread<string>(new URL('./integrity_check_worker.js', import.meta.url))
  try {
    return await thread.ask<boolean>(path)
  } catch (error) {
    if (isCorruptionError(error)) return false
    throw error
  } finally {
    await thread.end()
  }
}
