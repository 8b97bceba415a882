import { Worker } from 'node:worker_threads'
import { AppDb } from '#core/db/app_db.ts'
import { isDamage } from '#core/db/connection.ts'
import type { Locator } from '#core/locator.ts'

/**
 * Looks for the bad spots at which no statement fails: an index that has lost an entry hides it and says nothing. What
 * is found is mended like any other.
 */
export async function checkFile(locator: Locator): Promise<void> {
  const { path } = locator.get(AppDb)
  const worker = new Worker(new URL('./check_worker.js', import.meta.url), { workerData: path })
  worker.unref()
  const isSound = await new Promise((resolve) => {
    worker.once('message', resolve)
    worker.once('error', (error) => resolve(!isDamage(error)))
  })
  if (!isSound) locator.get(AppDb).onDamage()
}
