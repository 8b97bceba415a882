import { basename } from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'
import type { SarnicBaiduAuth } from '#common/records/sync/baidu_account.ts'
import type { SyncFile } from '#common/records/sync/remote_file.ts'
import type { BaiduSyncConfig, SyncConfig } from '#common/records/sync/sync_run_config.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import { HttpError } from '#core/sync/http/http_error.ts'
import type { InitOptions, ISyncRemoteDataController } from '#core/sync/remote/remote_data_controller.ts'
import { BaiduError } from './baidu_error.ts'
import { type BaiduHosts, BaiduNetdisk } from './baidu_netdisk.ts'

type StoreTokens = (auth: SarnicBaiduAuth) => Promise<void>

/** Syncs through a folder in the user's Baidu Netdisk. */
export class BaiduDataController implements ISyncRemoteDataController {
  readonly #disk: BaiduNetdisk
  readonly #storeTokens: StoreTokens
  #config: BaiduSyncConfig | undefined
  /** Files of the folder that was listed last. They include all subfolders, so that one request per sync is enough. */
  #listing: { readonly dir: string; readonly files: readonly SyncFile[] } | undefined

  constructor(hosts: BaiduHosts, storeTokens: StoreTokens) {
    this.#disk = new BaiduNetdisk(hosts)
    this.#storeTokens = storeTokens
  }

  async init(config: SyncConfig, { signal }: InitOptions): Promise<void> {
    if (config.runtimeType !== 'baidu' || !config.auth) throw SyncError.invalidConfig()
    this.#disk.signal = signal
    this.#disk.accessToken = config.auth.accessToken
    this.#config = config
    this.#listing = undefined
    if (config.auth.expiresIn < now()) {
      await this.#renewTokens().catch((error) => {
        throw toSyncError('init', error)
      })
    }
    await this.#perform('init', async () => {
      await this.#disk.createFolder(config.mediaDir).catch((error) => {
        if (!(error instanceof BaiduError && error.isNameTaken)) throw error
      })
    })
  }

  getFiles(dir: string): Promise<readonly SyncFile[]> {
    return this.#perform('getFiles', async ({ mediaDir }) => {
      // Pauses before files are listed, because the drive limits the number of requests.
      await pause(800, undefined, { signal: this.#disk.signal })
      // Files of a subfolder are taken from the last listing. If the same folder is requested again, it is listed again,
      // because the caller needs to know what has changed in it.
      if (!this.#listing || dir === this.#listing.dir || !isWithin(dir, this.#listing.dir)) {
        const entries = await this.#disk.listAll(dir)
        const files = entries
          .filter(({ isdir }) => isdir === 0)
          .map(({ fs_id, path, size, server_ctime }) => {
            return { path, name: basename(path), size, createTime: server_ctime * 1000, fileId: fs_id }
          })
        this.#listing = { dir, files }
      }
      // The media folder is inside the snapshot folder, but its files aren't listed with the snapshots.
      const isMedia = isWithin(dir, mediaDir)
      return this.#listing.files.filter(
        ({ path }) => isWithin(path, dir) && (isMedia || !isWithin(path, mediaDir)),
      )
    })
  }

  uploadFile(localPath: string, remoteDir: string): Promise<void> {
    return this.#perform('uploadFile', ({ vipType }) =>
      this.#disk.upload(localPath, `${remoteDir}/${basename(localPath)}`, vipType),
    )
  }

  downloadFile({ fileId, size }: SyncFile, draft: string): Promise<void> {
    return this.#perform('downloadFile', async () => {
      if (fileId === undefined) throw new Error('The file has no id')
      await this.#disk.download(fileId, size, draft)
    })
  }

  deleteFile({ path }: SyncFile): Promise<void> {
    return this.#perform('deleteFile', async () => {
      await this.#disk.delete(path)
    })
  }

  /**
   * Calls `work`, which sends requests to the drive. If the access token is no longer valid, renews it and calls `work` again.
   */
  async #perform<Result>(name: string, work: (config: BaiduSyncConfig) => Promise<Result>): Promise<Result> {
    const config = this.#config
    if (!config) throw SyncError.invalidConfig()
    try {
      try {
        return await work(config)
      } catch (error) {
        if (!(error instanceof BaiduError && error.needsNewToken)) throw error
        return await work(await this.#renewTokens())
      }
    } catch (error) {
      throw toSyncError(name, error)
    }
  }

  /**
   * Renews the access token for the drive. Each refresh token works only once, so the new one is stored before any other
   * request.
   */
  async #renewTokens(): Promise<BaiduSyncConfig> {
    const config = this.#config
    if (!config?.auth) throw SyncError.invalidConfig()
    const auth = await this.#disk.refreshAccessToken(config, config.auth.refreshToken).catch((error) => {
      throw isRefusal(error) ? authorizationWithdrawn(error) : error
    })
    this.#disk.accessToken = auth.accessToken
    this.#config = { ...config, auth }
    await this.#storeTokens(auth)
    const user = await this.#disk.getUserInfo()
    this.#config = { ...config, auth, vipType: user.vipType }
    return this.#config
  }
}

/**
 * Whether the drive has refused to renew the access token. If the drive only can't be reached, the stored tokens may still be
 * valid.
 */
const isRefusal = (error: unknown) =>
  error instanceof BaiduError || (error instanceof HttpError && error.status < 500)

const authorizationWithdrawn = (cause: unknown) =>
  SyncError.invalidConfig('Baidu Netdisk no longer authorizes the app', {
    cause,
    userMessage: S.invalidBaiduConfig,
  })

const isWithin = (path: string, dir: string) => path === dir || path.startsWith(`${dir}/`)

function toSyncError(name: string, cause: unknown): SyncError {
  if (cause instanceof SyncError) return cause
  if (!(cause instanceof BaiduError)) {
    return new SyncError('unknown', `[${name}] error: ${(cause as Error).message}`, { cause })
  }
  if (cause.needsNewToken) return authorizationWithdrawn(cause)
  if (cause.isStorageFull) return new SyncError('insufficientStorage', cause.message, { cause })
  if (cause.isRateLimited) return new SyncError('timeout', cause.message, { cause })
  return new SyncError('unknown', cause.message, { cause, userMessage: S.syncFailedBecause(cause.message) })
}
