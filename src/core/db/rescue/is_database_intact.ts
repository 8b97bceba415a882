import { isCorruptionError } from '#core/db/connection.ts'
import { Thread } from '#core/jobs/thread.ts'

/** Returns whether a database file is undamaged. A worker thread checks the whole file. */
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
