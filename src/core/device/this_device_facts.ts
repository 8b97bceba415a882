import { hostname, release, type, version } from 'node:os'
import { S } from '#common/texts/s.ts'
import packageFacts from '../../../package.json'
import type { DeviceFacts } from './init_after_consent_api.ts'

/** Facts about the app and the device, such as their names and versions. */
export class ThisDeviceFacts {
  appName = ''
  packageName = ''
  verCode = 0
  versionName = ''
  deviceModel = ''
  deviceBrand = ''
  buildDisplay = ''
  system = ''

  get facts(): DeviceFacts {
    const { appName, packageName, verCode, versionName, deviceModel, deviceBrand, buildDisplay, system } =
      this
    return { appName, packageName, verCode, versionName, deviceModel, deviceBrand, buildDisplay, system }
  }

  /**
   * Reads the facts about the app and the device, which are empty before. Must only be called after the user has agreed to the
   * privacy notice.
   */
  initDeviceInfo(): void {
    this.appName = S.appName
    this.packageName = packageFacts.name
    this.versionName = packageFacts.version
    this.verCode = packageFacts.buildNumber
    // The host name without its domain, because it becomes a part of file names.
    const name = hostname().replace(/\..*/s, '')
    // Every Android phone has the host name "localhost". Two phones with this name would be taken for the same device.
    this.deviceModel = name === 'localhost' ? '' : name
    this.deviceBrand = type()
    this.buildDisplay = version()
    this.system = `${type()}_${release()}`
  }
}
