import type { Locator } from '#core/locator.ts'
import { DiaryLock } from './diary_lock.ts'

/** Removes the passcode and the device key. The caller must have checked a device key, or have access to the diary's folder. */
export async function removeLock(locator: Locator): Promise<void> {
  await locator.get(DiaryLock).changeSettings({ screenLock: '', appLockType: 0, keys: [] })
}
