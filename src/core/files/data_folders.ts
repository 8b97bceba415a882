import { isAbsolute, join } from 'node:path'
import { isWebLink } from '#common/files/is_web_link.ts'
import type { PathHelper } from './app_folder_paths.ts'

/**
 * Paths of the data root, the image folder and the cache folder, for code that needs them synchronously. Also finds the files
 * of stored media paths.
 */
export class DataFolders {
  readonly dataRoot: string
  readonly imageFolder: string
  readonly cacheRoot: string

  private constructor(dataRoot: string, imageFolder: string, cacheRoot: string) {
    this.dataRoot = dataRoot
    this.imageFolder = imageFolder
    this.cacheRoot = cacheRoot
  }

  /** Creates the data root, the image folder and the cache folder if they don't exist. */
  static async open(paths: PathHelper): Promise<DataFolders> {
    return new DataFolders(
      await paths.localCacheDir(),
      await paths.localImageDir(),
      await paths.appCachePath(),
    )
  }

  /**
   * Returns the full path of a media file for its stored path, which is relative to the data root or to the image folder, or
   * absolute.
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
