import { randomBytes } from 'node:crypto'
import type { LockState } from '#common/lock/lock_state.ts'
import { ProConfig } from '#common/records/preferences/lock_and_mood_config.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import type { UnlockResult } from './lock_api.ts'
import { ScreenLockHelper } from './passcode_hash.ts'
import type { PasscodeThrottle } from './passcode_throttle.ts'
import type { StoredWebAuthnKey, WebAuthnKeys } from './web_authn_keys.ts'

type Lock = Pick<ProConfig, 'screenLock' | 'appLockType'> & { readonly keys: readonly StoredWebAuthnKey[] }

/**
 * Keeps track of whether the diary is locked. All code that could show private data must check `isLocked` first. A diary with a
 * passcode or a device key is only unlocked while a page is connected in which the user has entered the passcode or used the
 * key.
 */
export class DiaryLock {
  readonly #settings: KeyValueStore
  readonly #keys: WebAuthnKeys
  readonly #throttle: PasscodeThrottle
  /**
   * Passes (random tokens) with which pages can reconnect without unlocking the diary again. Locking the diary makes them
   * invalid.
   */
  readonly #passes = new Set<string>()
  /** Pass of the page that has unlocked the diary last. It stays valid when the passcode or the device key is changed. */
  #pass = ''
  readonly #waitingForUnlock = new Set<() => void>()
  readonly #listeners = new Set<() => void>()
  #isUnlocked = false
  #wasUnlocked = false
  #hasMissedEvents = false
  /**
   * Counts how often the page was disconnected or the diary was locked. With it, `unlockIf` notices if that happens during a
   * check.
   */
  #sessionCount = 0

  constructor(settings: KeyValueStore, keys: WebAuthnKeys, throttle: PasscodeThrottle) {
    this.#settings = settings
    this.#keys = keys
    this.#throttle = throttle
  }

  get isLocked(): boolean {
    return !this.#isUnlocked && this.isSet
  }

  /**
   * Whether the connected page was unlocked before. Then it may still save what the user was writing when the diary was locked.
   */
  get acceptsPendingSave(): boolean {
    return this.#wasUnlocked
  }

  /**
   * Whether the diary has a lock. A damaged passcode record or a missing device key doesn't count as one: nobody could open it,
   * not even the owner.
   */
  get isSet(): boolean {
    return this.#digitCount > 0 || this.#keys.all.length > 0
  }

  get state(): LockState {
    return {
      isLocked: this.isLocked,
      digits: this.#digitCount,
      hasKey: this.#keys.all.length > 0,
      wait: this.#throttle.wait,
    }
  }

  /** Calls `listener` whenever the diary may have been locked or unlocked. */
  onStateChange(listener: () => void): void {
    this.#listeners.add(listener)
  }

  /**
   * Must be called when the page was disconnected or replaced by another one. The next page needs a pass, or its user must
   * unlock the diary.
   */
  disconnectPage(): void {
    this.#sessionCount++
    this.#isUnlocked = false
    this.#wasUnlocked = false
    this.#hasMissedEvents = false
    this.#notifyListeners()
  }

  /** Must be called when a page has connected. Returns its new pass, or null if the user must unlock the diary first. */
  connectPage(pass: string | undefined): string | null {
    if (this.#isUnlocked || !this.isSet || (pass !== undefined && this.#passes.has(pass)))
      return this.#unlock()
    this.#hasMissedEvents = true
    return null
  }

  lock(): void {
    if (!this.isSet) return
    this.#sessionCount++
    this.#isUnlocked = false
    this.#passes.clear()
    this.#notifyListeners()
  }

  untilUnlocked(): Promise<void> {
    if (!this.isLocked) return Promise.resolve()
    return new Promise((resolve) => this.#waitingForUnlock.add(resolve))
  }

  /** Notes that an event wasn't sent to the page because the diary is locked. */
  noteMissedEvent(): void {
    this.#hasMissedEvents = true
  }

  /**
   * Whether the user has entered the right passcode. After wrong ones, every passcode is rejected for a while
   * (`PasscodeThrottle`).
   */
  verifyPasscode(digits: string): Promise<boolean> {
    return this.#throttle.try(() => ScreenLockHelper.verify(String(digits), this.#passcodeRecord))
  }

  /**
   * Unlocks the diary for the connected page if `check` succeeds. It stays locked if the page was disconnected or locked it
   * during the check.
   */
  async unlockIf(check: () => Promise<boolean>): Promise<UnlockResult> {
    const session = this.#sessionCount
    const succeeded = (await check()) && session === this.#sessionCount
    if (succeeded) void this.#throttle.reset()
    const isBehind = succeeded && this.#hasMissedEvents
    const pass = succeeded ? this.#unlock() : null
    return { succeeded, state: this.state, pass, isBehind }
  }

  #unlock(): string {
    const pass = randomBytes(24).toString('base64url')
    this.#passes.add(pass)
    this.#pass = pass
    this.#isUnlocked = true
    this.#wasUnlocked = true
    this.#hasMissedEvents = false
    for (const resolve of this.#waitingForUnlock) resolve()
    this.#waitingForUnlock.clear()
    this.#notifyListeners()
    return pass
  }

  #notifyListeners(): void {
    for (const listener of this.#listeners) listener()
  }

  /**
   * Changes the passcode or the device key without any check: the caller must make sure that the diary is unlocked, or that the
   * user has access to the diary's folder. Resolves once the change is on the disk. If the write fails, the old lock is
   * restored.
   */
  async changeSettings(changes: Partial<Lock>): Promise<void> {
    const { screenLock, appLockType } = this.#preference
    const previous = { screenLock, appLockType, keys: this.#keys.all }
    this.#storeLock(changes)
    // Other pages were unlocked with the old passcode or key, so their passes are no longer valid.
    for (const pass of this.#passes) if (pass !== this.#pass) this.#passes.delete(pass)
    await this.#throttle.reset()
    try {
      await this.#settings.flushed()
    } catch (error) {
      this.#storeLock(previous)
      throw error
    }
  }

  /** Removes the passcode and the device key without any check, like `changeSettings`. */
  remove(): Promise<void> {
    return this.changeSettings({ screenLock: '', appLockType: 0, keys: [] })
  }

  #storeLock({ keys, ...lock }: Partial<Lock>): void {
    if (keys) this.#keys.store(keys)
    this.#settings.put('pro_preference', ProConfig.toJsonText({ ...this.#preference, ...lock }))
  }

  get #preference(): ProConfig {
    return this.#settings.record('pro_preference') ?? ProConfig.of({})
  }

  get #passcodeRecord(): string {
    return this.#preference.screenLock
  }

  get #digitCount(): number {
    return ScreenLockHelper.digitCount(this.#passcodeRecord)
  }
}
