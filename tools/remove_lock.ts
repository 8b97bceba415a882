import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { readEnvironment } from '#core/environment.ts'
import { DiaryLock } from '#core/lock/diary_lock.ts'
import { lockDataFolder } from '#core/server/data_folder_lock.ts'
import { setupLocator } from '#core/setup_locator.ts'

/**
 * Removes the lock of a diary whose passcode was forgotten: `npm run unlock`. Anyone who can run this command can also read the
 * diary's folder, so it reveals nothing more.
 */
export async function run(): Promise<void> {
  const environment = readEnvironment(process.env)
  const { home } = environment
  if (!existsSync(join(home, 'documents')))
    return refuse(`There is no diary in ${home}. Set DIARY_HOME as you do when you start it.`)
  const lock = lockDataFolder(home)
  if (!lock) return refuse(`The diary in ${home} is open. End it first.`)
  const locator = await setupLocator(environment)
  await locator.get(DiaryLock).remove()
  lock.release()
  console.log(`The diary in ${home} has no lock any more.`)
}

function refuse(why: string): void {
  console.error(why)
  process.exitCode = 1
}
