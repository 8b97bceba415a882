import { ScreenLockHelper } from '#common/records/preferences/screen_lock_helper.ts'
import type { Locator } from '#core/locator.ts'
import { DeviceKeys } from './device_keys.ts'
import { DiaryLock } from './diary_lock.ts'
import type { LockApi } from './lock_api.ts'
import { removeLock } from './remove_lock.ts'

export function createLockApi(locator: Locator): LockApi {
  const lock = locator.get(DiaryLock)
  const keys = locator.get(DeviceKeys)
  return {
    state: () => lock.state,
    close() {
      lock.close()
      return lock.state
    },
    open: async (digits) => lock.answer(await lock.knows(digits)),
    askKey: () => keys.ask(),
    openByKey: async (answer) => lock.answer(await keys.opens(answer)),

    async setCode(digits) {
      if (!/^\d{4}$/.test(digits)) throw new Error('A passcode has four digits')
      if (lock.state.digits === 0) await lock.change({ screenLock: await ScreenLockHelper.encode(digits) })
      else if (!(await lock.knows(digits))) throw new Error('There is another passcode')
      return lock.state
    },
    async removeCode(digits, answer) {
      const isLeft = keys.all.length === 0 || (answer !== null && (await keys.opens(answer)))
      const succeeded = isLeft && (await lock.knows(digits))
      if (succeeded) await lock.change({ screenLock: '' })
      return lock.answer(succeeded)
    },
    askNewKey: () => keys.askNew(),
    async setKey(answer, type) {
      const key = await keys.take(answer)
      if (key) {
        keys.keep([key])
        await lock.change({ appLockType: type })
      }
      return lock.answer(key !== null)
    },
    async removeKey(digits) {
      const succeeded = await lock.knows(digits)
      if (succeeded) {
        keys.keep([])
        await lock.change({ appLockType: 0 })
      }
      return lock.answer(succeeded)
    },
    async removeByKey(answer) {
      const succeeded = await keys.opens(answer)
      if (succeeded) {
        await removeLock(locator)
      }
      return lock.answer(succeeded)
    },
  }
}
