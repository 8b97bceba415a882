/*
 * Builds the device API on a locator: `initPrivacy` runs `initAfterConsent` first and then reads
 * the facts from `ThisDevice`.
 */
import type { ServiceLocator } from '#core/service_locator.ts'
import type { DeviceApi } from './device_api.ts'
import { initAfterConsent } from './init_after_consent.ts'
import { ThisDevice } from './this_device.ts'

export function createDeviceApi(locator: ServiceLocator): DeviceApi {
  return {
    initPrivacy() {
      initAfterConsent(locator)
      return locator.get(ThisDevice).facts
    },
  }
}
