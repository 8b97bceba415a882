import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { systemTime } from '#common/time/clock.ts'
import { aMinute } from '#common/time/durations.ts'
import type { SecretStore } from '#core/settings/secret_store.ts'

const storageKey = 'wrong_codes'

/** Number of wrong passcodes after which the user doesn't have to wait yet, because anybody may mistype. */
const freeAttempts = 2
const maxWait = 15 * aMinute

/**
 * Returns how long the user must wait after a number of wrong passcodes, in ms: 1 second after the third one, then 2, 4, 8 and
 * so on.
 */
const waitAfter = (count: number) =>
  count > freeAttempts ? Math.min(1000 * 2 ** (count - freeAttempts - 1), maxWait) : 0

/**
 * Makes the user wait after wrong passcodes. The counter is on the disk before the user learns that a code was wrong, so
 * killing the app doesn't reset it.
 */
export class PasscodeThrottle {
  readonly #secrets: SecretStore
  #count: number
  /** End of the wait after a wrong passcode. It uses `performance.now`, because the user can change the computer's clock. */
  #waitEnd: number
  #lastCheck: Promise<unknown> = Promise.resolve()

  constructor(secrets: SecretStore) {
    this.#secrets = secrets
    const stored = tryParseJson(secrets.get(storageKey) ?? '')
    const { count = 0, time = 0 } = isJsonObject(stored) ? stored : {}
    this.#count = Number(count) || 0
    // The computer's clock may have been set back since the last wrong passcode. Then the full wait starts again, but never a
    // longer one.
    const since = Math.max(0, systemTime() - Number(time))
    this.#waitEnd = performance.now() + waitAfter(this.#count) - since
  }

  /** Time in ms for which every passcode is still rejected. */
  get wait(): number {
    return Math.max(0, Math.ceil(this.#waitEnd - performance.now()))
  }

  /** Checks passcodes one after another. Returns false for a wrong passcode, and for every passcode during the wait. */
  try(check: () => Promise<boolean>): Promise<boolean> {
    const next = this.#lastCheck.then(() => this.#try(check))
    this.#lastCheck = next.catch(() => {})
    return next
  }

  /** Resets the number of wrong passcodes. Must be called when the diary was unlocked, also without the passcode. */
  async reset(): Promise<void> {
    if (this.#count === 0) return
    await this.#storeCount(0)
  }

  async #try(check: () => Promise<boolean>): Promise<boolean> {
    if (this.wait > 0) return false
    const stored = this.#storeCount(this.#count + 1)
    if (await check()) {
      // The passcode is correct, so don't wait until the reset counter is on the disk.
      void this.#storeCount(0)
      return true
    }
    await stored
    this.#waitEnd = performance.now() + waitAfter(this.#count)
    return false
  }

  async #storeCount(count: number): Promise<void> {
    this.#count = count
    this.#waitEnd = 0
    const stored =
      count === 0
        ? this.#secrets.remove(storageKey)
        : this.#secrets.put(storageKey, JSON.stringify({ count, time: systemTime() }))
    // On a full disk the counter can't be stored, but the passcode must still work.
    await stored.catch(() => {})
  }
}
