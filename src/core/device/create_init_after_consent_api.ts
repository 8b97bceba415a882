/*
 * Runs `initAfterConsent` before it reads the facts, because `facts` copies the values of that
 * moment and they are empty until then.
 */
import type { ServiceLocator } from '#core/service_locator.ts'
import { initAfterConsent } from './init_after_consent.ts'
import type { InitAfterConsentApi } from './init_after_consent_api.ts'
import { ThisDeviceFacts } from './this_device_facts.ts'

export function createInitAfterConsentApi(locator: ServiceLocator): InitAfterConsentApi {
  return {
    initPrivacy() {
      initAfterConsent(locator)
      return locator.get(ThisDeviceFacts).facts
    },
  }
}
