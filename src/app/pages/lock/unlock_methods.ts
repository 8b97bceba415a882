import { handleUnlocked } from '#app/bridge/connection.ts'
import { core } from '#app/bridge/core.ts'
import { retryCall } from '#app/bridge/retry_call.ts'
import { BiometricsHelper } from '#app/device/biometrics_helper.ts'
import type { Api, UnlockResult } from '#core/api.ts'

type KeyAnswer = Parameters<Api['lock']['openByKey']>[0]

/** Sends the passcode or the device's answer to the core and applies the new lock state. Returns whether it was accepted. */
async function attempt(request: () => Promise<UnlockResult>): Promise<boolean> {
  const opened = await retryCall(request)
  await handleUnlocked(opened)
  return opened.succeeded
}

/** Asks the device to verify the user, for example by fingerprint, and passes its answer to `use`. */
async function withDeviceCheck(use: (answer: KeyAnswer) => Promise<UnlockResult>): Promise<boolean> {
  const answer = await BiometricsHelper.answerByKey(() => retryCall(() => core.lock.askKey()))
  return answer !== null && (await attempt(() => use(answer)))
}

export const unlockByPasscode = (digits: string) => attempt(() => core.lock.open(digits))
export const unlockByDevice = () => withDeviceCheck((answer) => core.lock.openByKey(answer))

/** Removes the passcode and the device key. */
export const removeLock = () => withDeviceCheck((answer) => core.lock.removeByKey(answer))

/**
 * Removes the passcode. If there is a device key, the device must verify the user first, since it is the only way to unlock the
 * diary afterwards. `fallback` says what to remove if that fails: the device key instead, or nothing.
 */
export async function removePasscode(digits: string, hasKey: boolean, fallback: 'device' | 'nothing') {
  if (!hasKey) return attempt(() => core.lock.removeCode(digits, null))
  if (!(await unlockByPasscode(digits))) return false
  const isRemoved = await withDeviceCheck((answer) => core.lock.removeCode(digits, answer))
  if (!isRemoved && fallback === 'device') await attempt(() => core.lock.removeKey(digits))
  return true
}

/** Lets the user unlock the diary with this device, for example by fingerprint. */
export async function enableDeviceUnlock(): Promise<void> {
  const type = await BiometricsHelper.lockType()
  const key = await BiometricsHelper.makeKey(() => retryCall(() => core.lock.askNewKey()))
  if (key) await attempt(() => core.lock.setKey(key, type))
}
