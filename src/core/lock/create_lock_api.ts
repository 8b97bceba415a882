/*
 * Translates the calls of a page into steps on the diary's lock and its keys. Whatever needs proof
 * runs as a callback inside `unlockIf` and answers true or false. Changed settings are awaited
 * before true is returned, so a failed write rejects the call instead of reporting success.
 */
import type { ServiceLocator } from '#core/service_locator.ts'
import { DiaryLock } from './diary_lock.ts'
import type { LockApi } from './lock_api.ts'
import { ScreenLockHelper } from './passcode_hash.ts'
import { WebAuthnKeys } from './web_authn_keys.ts'

export function createLockApi(locator: ServiceLocator): LockApi {
  const lock = locator.get(DiaryLock)
  const keys = locator.get(WebAuthnKeys)
  return {
    state: () => lock.state,
    close() {
      lock.lock()
      return lock.state
    },
    open: (digits) => lock.unlockIf(() => lock.verifyPasscode(digits)),
    askKey: () => keys.createChallenge(),
    openByKey: (answer) => lock.unlockIf(() => keys.verify(answer)),

    async setCode(digits) {
      // Only new passcodes are bound to four digits. `open` has no such check, because a stored
      // hash may belong to a longer one.
      if (!/^\d{4}$/.test(digits)) throw new Error('A passcode has four digits')
      // An existing passcode is never replaced here: the same digits change nothing, and different
      // ones throw.
      if (lock.state.digits === 0)
        await lock.changeSettings({ screenLock: await ScreenLockHelper.encode(digits) })
      else if (!(await lock.verifyPasscode(digits))) throw new Error('The diary has a different passcode')
      return lock.state
    },
    removeCode: (digits, answer) =>
      lock.unlockIf(async () => {
        // Without keys the passcode alone is enough. With keys, a valid answer is needed as well,
        // so null is refused.
        const isLeft = keys.all.length === 0 || (answer !== null && (await keys.verify(answer)))
        if (!isLeft || !(await lock.verifyPasscode(digits))) return false
        await lock.changeSettings({ screenLock: '' })
        return true
      }),
    askNewKey: () => keys.createRegistration(),
    setKey: (answer, type) =>
      lock.unlockIf(async () => {
        // A type of 0 or less is refused without looking at the answer.
        const key = type > 0 ? await keys.verifyNewKey(answer) : null
        if (!key) return false
        // The list is replaced, so a new key takes the place of the earlier ones.
        await lock.changeSettings({ appLockType: type, keys: [key] })
        return true
      }),
    removeKey: (digits) =>
      lock.unlockIf(async () => {
        if (!(await lock.verifyPasscode(digits))) return false
        await lock.changeSettings({ appLockType: 0, keys: [] })
        return true
      }),
    removeByKey: (answer) =>
      lock.unlockIf(async () => {
        if (!(await keys.verify(answer))) return false
        await lock.remove()
        return true
      }),
  }
}
