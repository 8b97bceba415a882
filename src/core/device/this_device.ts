import { hostname, release, type, version } from 'node:os'
import { isAbsolute, join } from 'node:path'
import { isWebLink } from '#common/files/is_web_link.ts'
import { S } from '#common/texts/s.ts'
import type { PathHelper } from '#core/files/path_helper.ts'
import packageFacts from '../../../package.json'
import type { DeviceFacts } from './device_api.ts'

/** What the app knows about itself and the device, and where its media are stored. */
export class ThisDevice {
  appName = ''
  packageName = ''
  verCode = 0
  versionName = ''
  deviceModel = ''
  deviceBrand = ''
  buildDisplay = ''
  system = ''
  cacheRoot = ''
  dataRoot = ''
  imageFolder = ''

  readonly #paths: PathHelper

  constructor(paths: PathHelper) {
    this.#paths = paths
  }

  get facts(): DeviceFacts {
    const { appName, packageName, verCode, versionName, deviceModel, deviceBrand, buildDisplay, system } =
      this
    return { appName, packageName, verCode, versionName, deviceModel, deviceBrand, buildDisplay, system }
  }

  async init(): Promise<void> {
    this.dataRoot = await this.#paths.localCacheDir()
    this.imageFolder = await this.#paths.localImageDir()
    this.cacheRoot = await this.#paths.appCachePath()
  }

  /** Must only be called after the user has agreed to the privacy notice. Until then the facts are empty. */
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

  /**
   * Returns the file for a stored media path. The path is relative to the data root or to the image folder, or it is absolute.
   */
  formatImagePath(path: string): string {
    if (isWebLink(path)) return path
    const stored = path.replaceAll('\\', '/')
    if (/^\/?(image|homeBackground)\//.test(stored)) return join(this.dataRoot, stored)
    return isAbsolute(stored) ? stored : join(this.imageFolder, stored)
  }

  get compressCacheImageDir(): string {
    return join(this.cacheRoot, 'CacheImage')
  }

  formatCompressCacheImage(name: string): string {
    return join(this.compressCacheImageDir, name)
  }
}
