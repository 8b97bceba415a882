import type { FirebaseHelper } from '../errors/firebase_helper.ts'
import type { AppHelper } from './app_helper.ts'

/** What may begin only after the person has agreed to the privacy notice. */
export class PrivacyHelper {
  readonly #appHelper: AppHelper
  readonly #usage: FirebaseHelper

  constructor(appHelper: AppHelper, usage: FirebaseHelper) {
    this.#appHelper = appHelper
    this.#usage = usage
  }

  init(): void {
    this.#appHelper.initDeviceInfo()
    this.#usage.init()
  }
}
