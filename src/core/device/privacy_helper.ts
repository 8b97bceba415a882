/*
 * Fills the device facts, starts the usage record, and three seconds later gives it an id for the
 * user.
 */
import type { UsageRecord } from '#core/errors/usage_record.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import type { ThisDevice } from './this_device.ts'

/** Starts everything that needs the user's consent to the privacy notice. */
export class PrivacyHelper {
  readonly #thisDevice: ThisDevice
  readonly #usage: UsageRecord
  readonly #settings: KeyValueStore

  constructor(thisDevice: ThisDevice, usage: UsageRecord, settings: KeyValueStore) {
    this.#thisDevice = thisDevice
    this.#usage = usage
    this.#settings = settings
  }

  init(): void {
    this.#thisDevice.initDeviceInfo()
    this.#usage.init()
    // `unref` lets the process end before the timer fires. An empty email falls back to the
    // nickname; without a user record no id is set.
    setTimeout(() => {
      const user = this.#settings.record('user')
      if (user) this.#usage.setUserId(user.email || user.nickname)
    }, 3000).unref()
  }
}
