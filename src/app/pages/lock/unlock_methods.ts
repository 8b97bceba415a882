import { handleUnlocked } from '#app/bridge/connection.ts'
import { core } from '#app/bridge/core.ts'
import { retryCall } from '#app/bridge/retry_call.ts'
import { BiometricsHelper } from '#app/device/biometrics_helper.ts'
import type { Api, Opened } from '#core/api.ts'

type KeyAnswer = Parameters<Api['lock']['openByKey']>[0]

/** Says something to the lock, and takes in what has become of it. Answers whether the code or the key was right. */
async function tried(say: () => Promise<Opened>): Promise<boolean> {
  const opened = await retryCall(say)
  await handleUnlocked(opened)
  return opened.succeeded
}

/** Asks the device, and does something with its answer. */
async function byDevice(use: (answer: KeyAnswer) => Promise<Opened>): Promise<boolean> {
  const answer = await BiometricsHelper.answerByKey(() => retryCall(() => core.lock.askKey()))
  return answer !== null && (await tried(() => use(answer)))
}

export const unlockByPasscode = (digits: string) => tried(() => core.lock.open(digits))
export const unlockByDevice = () => byDevice((answer) => core.lock.openByKey(answer))

/** Takes off the whole lock. */
export const removeLock = () => byDevice((answer) => core.lock.removeByKey(answer))

/**
 * Takes off the passcode. The device may then be the only one that opens the diary, so it is asked whether it still can.
 * `gives` says what goes when it can't: the person wanted to be rid of the device's part, or else all stays.
 */
export async function removePasscode(digits: string, hasKey: boolean, gives: 'device' | 'nothing') {
  if (!hasKey) return tried(() => core.lock.removeCode(digits, null))
  if (!(await unlockByPasscode(digits))) return false
  const isRemoved = await byDevice((answer) => core.lock.removeCode(digits, answer))
  if (!isRemoved && gives === 'device') await tried(() => core.lock.removeKey(digits))
  return true
}

/** The device opens the diary from now on, too. */
export async function enableDeviceUnlock(): Promise<void> {
  const type = await BiometricsHelper.lockType()
  const key = await BiometricsHelper.makeKey(() => retryCall(() => core.lock.askNewKey()))
  if (key) await tried(() => core.lock.setKey(key, type))
}
