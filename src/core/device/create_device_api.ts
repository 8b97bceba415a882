import type { Locator } from '#core/locator.ts'
import type { DeviceApi } from './device_api.ts'
import { initPrivacy } from './init_privacy.ts'
import { ThisDevice } from './this_device.ts'

export function createDeviceApi(locator: Locator): DeviceApi {
  return {
    initPrivacy() {
      initPrivacy(locator)
      return locator.get(ThisDevice).facts
    },
  }
}
