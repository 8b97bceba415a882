import { isCorruptionError } from '#core/db/connection.ts'
import { Thread } from '#core/jobs/thread.ts'

/** Reads a whole file of the diary, in a thread of its own, and says whether there is a bad spot in it. */
export async function isDatabaseIntact(path: string): Promise<boolean> {
  const thread = new Thread<string>(new URL('./check_worker.js', import.meta.url))
  try {
    return await thread.ask<boolean>(path)
  } catch (error) {
    if (isCorruptionError(error)) return false
    throw error
  } finally {
    await thread.end()
  }
}
