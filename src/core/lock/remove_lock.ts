import type { Locator } from '#core/locator.ts'
import { DiaryLock } from './diary_lock.ts'

/** Takes off the whole lock. Whoever comes here has shown a key, or has the diary's folder. */
export async function removeLock(locator: Locator): Promise<void> {
  await locator.get(DiaryLock).change({ screenLock: '', appLockType: 0, keys: [] })
}
