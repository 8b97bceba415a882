import { hostname, release, type, version } from 'node:os'
import { isAbsolute, join } from 'node:path'
import { isWebLink } from '#common/files/is_web_link.ts'
import { S } from '#common/texts/s.ts'
import type { PathHelper } from '#core/files/path_helper.ts'
import packageFacts from '../../../package.json'
import type { DeviceFacts } from './device_api.ts'

/** What the diary knows of itself and of the device it runs on, and where its media lie. */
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

  /** Read only after the person has agreed to the privacy notice; until then the facts are empty. */
  initDeviceInfo(): void {
    this.appName = S.appName
    this.packageName = packageFacts.name
    this.versionName = packageFacts.version
    this.verCode = packageFacts.buildNumber
    // The name without its network, because it becomes a part of file names.
    const name = hostname().replace(/\..*/s, '')
    // So every Android phone is called. Two of them would pass for one device.
    this.deviceModel = name === 'localhost' ? '' : name
    this.deviceBrand = type()
    this.buildDisplay = version()
    this.system = `${type()}_${release()}`
  }

  /** The file of a stored media path: below the data root, below the image folder, or where the path itself says. */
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
