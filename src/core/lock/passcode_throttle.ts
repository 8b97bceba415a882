import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { machineTime } from '#common/time/clock.ts'
import { aMinute } from '#common/time/durations.ts'
import type { SecretStore } from '#core/settings/secret_store.ts'

const place = 'wrong_codes'

/** Anybody may mistype. */
const free = 2
const longest = 15 * aMinute

/** From the third wrong code on each costs twice the time: 1 second, 2, 4, 8 … */
const costOf = (count: number) => (count > free ? Math.min(1000 * 2 ** (count - free - 1), longest) : 0)

/** Makes wrong codes cost time. Each is counted on the disk before anybody learns that it was wrong, so that no kill gives it back. */
export class PasscodeThrottle {
  readonly #secrets: SecretStore
  #count: number
  /** By a clock that nobody can set. */
  #end: number
  #last: Promise<unknown> = Promise.resolve()

  constructor(secrets: SecretStore) {
    this.#secrets = secrets
    const stored = tryParseJson(secrets.get(place) ?? '')
    const { count = 0, time = 0 } = isJsonObject(stored) ? stored : {}
    this.#count = Number(count) || 0
    // The machine's own clock may have been set meanwhile: back, and the wait is what it was, never more.
    const since = Math.max(0, machineTime() - Number(time))
    this.#end = performance.now() + costOf(this.#count) - since
  }

  /** For how many more milliseconds no code counts. */
  get wait(): number {
    return Math.max(0, Math.ceil(this.#end - performance.now()))
  }

  /** Checks a code when its turn comes; false also while none counts. */
  try(check: () => Promise<boolean>): Promise<boolean> {
    const next = this.#last.then(() => this.#try(check))
    this.#last = next.catch(() => {})
    return next
  }

  /** The owner is in, by whatever way. */
  async forget(): Promise<void> {
    if (this.#count === 0) return
    await this.#note(0)
  }

  async #try(check: () => Promise<boolean>): Promise<boolean> {
    if (this.wait > 0) return false
    const noted = this.#note(this.#count + 1)
    if (await check()) {
      // The owner waits for no disk.
      void this.#note(0)
      return true
    }
    await noted
    this.#end = performance.now() + costOf(this.#count)
    return false
  }

  async #note(count: number): Promise<void> {
    this.#count = count
    this.#end = 0
    const noted =
      count === 0
        ? this.#secrets.remove(place)
        : this.#secrets.put(place, JSON.stringify({ count, time: machineTime() }))
    // A full disk keeps nobody out of their diary.
    await noted.catch(() => {})
  }
}
