import type { FirebaseHelper } from '#core/errors/firebase_helper.ts'
import type { KVHelper } from '#core/settings/key_value_store.ts'
import type { AppHelper } from './app_helper.ts'

/** What may begin only after the person has agreed to the privacy notice. */
export class PrivacyHelper {
  readonly #appHelper: AppHelper
  readonly #usage: FirebaseHelper
  readonly #settings: KVHelper

  constructor(appHelper: AppHelper, usage: FirebaseHelper, settings: KVHelper) {
    this.#appHelper = appHelper
    this.#usage = usage
    this.#settings = settings
  }

  init(): void {
    this.#appHelper.initDeviceInfo()
    this.#usage.init()
    setTimeout(() => {
      const user = this.#settings.record('user')
      if (user) this.#usage.setUserId(user.email || user.nickname)
    }, 3000).unref()
  }
}
