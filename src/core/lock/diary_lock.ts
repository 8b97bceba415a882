import { randomBytes } from 'node:crypto'
import type { LockState } from '#common/lock/lock_state.ts'
import { ProConfig } from '#common/records/preferences/pro_config.ts'
import { ScreenLockHelper } from '#common/records/preferences/screen_lock_helper.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import type { DeviceKeys, StoredKey } from './device_keys.ts'
import type { Opened } from './lock_api.ts'
import type { PasscodeThrottle } from './passcode_throttle.ts'

type Lock = Pick<ProConfig, 'screenLock' | 'appLockType'> & { readonly keys: readonly StoredKey[] }

/**
 * Says whether the diary is locked, to whoever could show something of it to others. A diary with a lock is open while a page
 * has the line that has shown the code or the device's key, and locked at all other times.
 */
export class DiaryLock {
  readonly #settings: KeyValueStore
  readonly #keys: DeviceKeys
  readonly #codes: PasscodeThrottle
  /** Of pages that were let in since it was last put away. */
  readonly #passes = new Set<string>()
  /** That of the last of them. */
  #pass = ''
  readonly #waiting = new Set<() => void>()
  readonly #listeners = new Set<() => void>()
  #isOpen = false
  #wasOpen = false
  #isBehind = false
  /** Counts how often the diary was left or put away. */
  #visits = 0

  constructor(settings: KeyValueStore, keys: DeviceKeys, codes: PasscodeThrottle) {
    this.#settings = settings
    this.#keys = keys
    this.#codes = codes
  }

  get isLocked(): boolean {
    return !this.#isOpen && this.isSet
  }

  /** The page that has the line was let in once: what it was writing then may still come in. */
  get takesWriting(): boolean {
    return this.#wasOpen
  }

  /** A record that no code opens is no lock, and neither is a device's key that isn't there: they would keep out the owner. */
  get isSet(): boolean {
    return this.#digits > 0 || this.#keys.all.length > 0
  }

  get state(): LockState {
    return {
      isLocked: this.isLocked,
      digits: this.#digits,
      hasKey: this.#keys.all.length > 0,
      wait: this.#codes.wait,
    }
  }

  /** For whoever shows something of the diary meanwhile. Hears each time that it may have been locked or opened. */
  onTurned(listener: () => void): void {
    this.#listeners.add(listener)
  }

  /** Another page has the line, or none. */
  leave(): void {
    this.#visits++
    this.#isOpen = false
    this.#wasOpen = false
    this.#isBehind = false
    this.#tell()
  }

  /** The page that has the line begins. Answers its pass when it finds the diary open. */
  enter(pass: string | undefined): string | null {
    if (this.#isOpen || !this.isSet || (pass !== undefined && this.#passes.has(pass))) return this.#open()
    this.#isBehind = true
    return null
  }

  close(): void {
    if (!this.isSet) return
    this.#visits++
    this.#isOpen = false
    this.#passes.clear()
    this.#tell()
  }

  /** Resolves when nobody has to wait for a code or a key. */
  untilOpen(): Promise<void> {
    if (!this.isLocked) return Promise.resolve()
    return new Promise((resolve) => this.#waiting.add(resolve))
  }

  /** The page doesn't hear of something, because the diary is locked. */
  missNews(): void {
    this.#isBehind = true
  }

  /** Whether these digits are the passcode. Wrong ones cost time. */
  knows(digits: string): Promise<boolean> {
    return this.#codes.try(() => ScreenLockHelper.verify(String(digits), this.#record))
  }

  /** Lets the page in that has the line when `check` says so, unless it has left or put away the diary meanwhile. */
  async letIn(check: () => Promise<boolean>): Promise<Opened> {
    const visit = this.#visits
    const succeeded = (await check()) && visit === this.#visits
    if (succeeded) void this.#codes.forget()
    const isBehind = succeeded && this.#isBehind
    const pass = succeeded ? this.#open() : null
    return { succeeded, state: this.state, pass, isBehind }
  }

  #open(): string {
    const pass = randomBytes(24).toString('base64url')
    this.#passes.add(pass)
    this.#pass = pass
    this.#isOpen = true
    this.#wasOpen = true
    this.#isBehind = false
    for (const goOn of this.#waiting) goOn()
    this.#waiting.clear()
    this.#tell()
    return pass
  }

  #tell(): void {
    for (const listener of this.#listeners) listener()
  }

  /** Whoever changes the lock was let in. Answers when it is on the disk. What the disk refuses is taken back. */
  async change(changes: Partial<Lock>): Promise<void> {
    const { screenLock, appLockType } = this.#preference
    const before = { screenLock, appLockType, keys: this.#keys.all }
    this.#put(changes)
    // Others were let in by another lock, or by none.
    for (const pass of this.#passes) if (pass !== this.#pass) this.#passes.delete(pass)
    await this.#codes.forget()
    try {
      await this.#settings.flushed()
    } catch (error) {
      this.#put(before)
      throw error
    }
  }

  #put({ keys, ...lock }: Partial<Lock>): void {
    if (keys) this.#keys.keep(keys)
    this.#settings.put('pro_preference', ProConfig.toJsonText({ ...this.#preference, ...lock }))
  }

  get #preference(): ProConfig {
    return this.#settings.record('pro_preference') ?? ProConfig.of({})
  }

  get #record(): string {
    return this.#preference.screenLock
  }

  get #digits(): number {
    return ScreenLockHelper.digitCount(this.#record)
  }
}
