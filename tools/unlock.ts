import { readEnvironment } from '#core/environment.ts'
import { removeLock } from '#core/lock/remove_lock.ts'
import { lockHome } from '#core/server/home_lock.ts'
import { setupLocator } from '#core/setup_locator.ts'

/** npm run unlock. Whoever can run it can read the diary's folder, and loses no entry with the code. */
export async function run(): Promise<void> {
  const environment = readEnvironment(process.env)
  const lock = lockHome(environment.home)
  if (!lock) throw new Error(`The diary in ${environment.home} is open. End it first.`)
  await removeLock(await setupLocator(environment))
  lock.release()
  console.log(`The diary in ${environment.home} has no lock any more.`)
}
