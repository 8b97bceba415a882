import type { Locator } from '#core/locator.ts'
import type { DeviceApi } from './device_api.ts'
import { PrivacyHelper } from './privacy_helper.ts'
import { ThisDevice } from './this_device.ts'

export function createDeviceApi(locator: Locator): DeviceApi {
  const thisDevice = locator.get(ThisDevice)
  const privacy = locator.get(PrivacyHelper)
  return {
    initPrivacy() {
      privacy.init()
      return thisDevice.facts
    },
  }
}
