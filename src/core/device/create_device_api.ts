import type { Locator } from '#core/locator.ts'
import { AppHelper } from './app_helper.ts'
import type { DeviceApi } from './device_api.ts'
import { PrivacyHelper } from './privacy_helper.ts'

export function createDeviceApi(locator: Locator): DeviceApi {
  const appHelper = locator.get(AppHelper)
  const privacy = locator.get(PrivacyHelper)
  return {
    initPrivacy() {
      privacy.init()
      return appHelper.facts
    },
  }
}
