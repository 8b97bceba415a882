import { handleUnlocked } from '#app/bridge/connection.ts'
import { core } from '#app/bridge/core.ts'
import { retryCall } from '#app/bridge/retry_call.ts'
import { BiometricsHelper } from '#app/device/biometrics_helper.ts'
import type { Api, UnlockResult } from '#core/api.ts'

type KeyAnswer = Parameters<Api['lock']['openByKey']>[0]

/**
 * Sends the core a request that contains the passcode or the device's answer, and applies the lock state that the core returns.
 * Returns whether the core accepted the request.
 */
async function attempt(request: () => Promise<UnlockResult>): Promise<boolean> {
  const opened = await retryCall(request)
  await handleUnlocked(opened)
  return opened.succeeded
}

/**
 * Asks the device to verify the user, for example by fingerprint, and passes the device's answer to `use`. Returns whether the
 * core accepted the answer.
 */
async function withDeviceCheck(use: (answer: KeyAnswer) => Promise<UnlockResult>): Promise<boolean> {
  const answer = await BiometricsHelper.answerByKey(() => retryCall(() => core.lock.askKey()))
  return answer !== null && (await attempt(() => use(answer)))
}

export const unlockByPasscode = (digits: string) => attempt(() => core.lock.open(digits))
export const unlockByDevice = () => withDeviceCheck((answer) => core.lock.openByKey(answer))

/** Asks the device to verify the user, then removes the passcode and the device key. */
export const removeLock = () => withDeviceCheck((answer) => core.lock.removeByKey(answer))

/**
 * Removes the passcode. If the diary also has a device key, the device must verify the user first, since the device is the only
 * way to unlock the diary afterwards. `fallback` says what is removed if the device doesn't verify the user: the device key
 * instead, or nothing. Returns whether the passcode was right, and whether anything was removed.
 */
export async function removePasscode(digits: string, hasKey: boolean, fallback: 'device' | 'nothing') {
  if (!hasKey) {
    const isRemoved = await attempt(() => core.lock.removeCode(digits, null))
    return { isRight: isRemoved, isRemoved }
  }
  if (!(await unlockByPasscode(digits))) return { isRight: false, isRemoved: false }
  const isRemoved =
    (await withDeviceCheck((answer) => core.lock.removeCode(digits, answer))) ||
    (fallback === 'device' && (await attempt(() => core.lock.removeKey(digits))))
  return { isRight: true, isRemoved }
}

/** Sets up unlocking the diary with this device, for example by fingerprint. */
export async function enableDeviceUnlock(): Promise<void> {
  const type = await BiometricsHelper.lockType()
  const key = await BiometricsHelper.makeKey(() => retryCall(() => core.lock.askNewKey()))
  if (key) await attempt(() => core.lock.setKey(key, type))
}
