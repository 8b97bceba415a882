import { existsSync } from 'node:fs'
import { AppDb } from '#core/db/app_db.ts'
import { isDamage } from '#core/db/connection.ts'
import { PathHelper } from '#core/files/path_helper.ts'
import { Thread } from '#core/jobs/thread.ts'
import type { Locator } from '#core/locator.ts'

/**
 * Looks for the bad spots at which no statement fails: an index that has lost an entry hides it and says nothing. What
 * is found is mended like any other.
 */
export async function checkFile(locator: Locator): Promise<void> {
  const path = await locator.get(PathHelper).localDbPath()
  // A new diary is made when its page asks for it. Only then its person's language is known.
  if (!existsSync(path)) return
  const thread = new Thread<string>(new URL('./check_worker.js', import.meta.url))
  const isSound = await thread.ask<boolean>(path).catch((error) => !isDamage(error))
  await thread.end()
  if (!isSound) locator.get(AppDb).onDamage()
}
