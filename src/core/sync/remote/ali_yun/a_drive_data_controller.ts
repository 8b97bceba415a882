/*
 * Lists, uploads, downloads and trashes files through an `AliYunDrive` client that `init` creates,
 * so `init` must come first. The other operations pass through `#perform`, which adds the client
 * and config, renews an expired access token, repeats the work and turns failures into a
 * `SyncError`. Renewed tokens go to the client, to this object and to the `storeTokens` callback.
 */
import { basename } from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'
import type { SyncFile } from '#common/records/sync/remote_file.ts'
import type { ADriveSyncConfig, SyncConfig } from '#common/records/sync/sync_run_config.ts'
import { S } from '#common/texts/s.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import { HttpError } from '#core/sync/http/http_error.ts'
import type { InitOptions, ISyncRemoteDataController } from '#core/sync/remote/remote_data_controller.ts'
import { ADriveException } from './a_drive_exception.ts'
import { AliYunDrive } from './ali_yun_drive.ts'
import type { AliAuth } from './replies.ts'

/** Syncs through two folders in the user's Aliyun Drive. The drive identifies folders and files by ids. */
export class ADriveDataController implements ISyncRemoteDataController {
  readonly #host: string
  readonly #storeTokens: (auth: AliAuth) => Promise<void>
  #drive: AliYunDrive | undefined
  #config: ADriveSyncConfig | undefined
  /**
   * Replaced at each renewal, so it can be newer than the one in `#config`.
   */
  #refreshToken = ''
  /**
   * The renewal in progress, shared by all operations that find the token expired meanwhile.
   */
  #renewal: Promise<void> | undefined

  constructor(host: string, storeTokens: (auth: AliAuth) => Promise<void>) {
    this.#host = host
    this.#storeTokens = storeTokens
  }

  /**
   * Fields are set before the first request because `#perform` rejects without a drive and a
   * config. That request shows early whether the tokens work, and may already renew them.
   */
  async init(config: SyncConfig, { signal }: InitOptions): Promise<void> {
    if (config.runtimeType !== 'aDrive') throw SyncError.invalidConfig()
    if (!config.accessToken) throw SyncError.invalidConfig('Aliyun Drive has not authorized the app yet')
    const { clientId, clientSecret, accessToken, refreshToken } = config
    this.#config = config
    this.#drive = new AliYunDrive({ host: this.#host, clientId, clientSecret })
    this.#drive.accessToken = accessToken
    this.#drive.signal = signal
    this.#refreshToken = refreshToken
    await this.#perform('token-validation', (drive) => drive.getUserDriverInfo())
  }

  getFiles(dir: string): Promise<readonly SyncFile[]> {
    return this.#perform('getFiles', async (drive, { driverId }) => {
      // Created inside the callback, so that a repetition after a token renewal starts with an
      // empty list and adds no file twice.
      const files: SyncFile[] = []
      let marker = ''
      do {
        if (marker) await pause(100, undefined, { signal: drive.signal })
        const page = await drive.getFileList(driverId, marker, dir)
        for (const { file_id, name, size, type, created_at } of page.items) {
          // An unreadable date gives NaN, which becomes 0.
          const createTime = Date.parse(created_at) || 0
          // `path` holds the drive's file id, which `downloadFile` and `deleteFile` hand back to
          // the drive. Folders are left out.
          if (type !== 'folder') files.push({ path: file_id, name, size, createTime })
        }
        // An empty marker means that this was the last page.
        marker = page.next_marker
      } while (marker)
      return files
    })
  }

  uploadFile(localPath: string, remoteDir: string): Promise<void> {
    return this.#perform('uploadFile', (drive, { driverId }) =>
      drive.uploadFile(localPath, basename(localPath), driverId, remoteDir),
    )
  }

  downloadFile({ path }: SyncFile, draft: string): Promise<void> {
    return this.#perform('downloadFile', (drive, { driverId }) => drive.downloadFile(driverId, path, draft))
  }

  /**
   * Moves the file to the drive's trash instead of erasing it.
   */
  deleteFile({ path }: SyncFile): Promise<void> {
    return this.#perform('deleteFile', (drive, { driverId }) => drive.moveFileToTrash(driverId, path))
  }

  /** Calls `work`, which sends requests to the drive. If the access token has expired, renews it and calls `work` again. */
  async #perform<Result>(
    name: string,
    work: (drive: AliYunDrive, config: ADriveSyncConfig) => Promise<Result>,
  ): Promise<Result> {
    const [drive, config] = [this.#drive, this.#config]
    if (!drive || !config) throw SyncError.invalidConfig()
    try {
      try {
        return await work(drive, config)
      } catch (error) {
        if (!(error instanceof ADriveException && error.is('AccessTokenExpired'))) throw error
        // If three downloads fail together with an expired token, the first starts the renewal,
        // the other two wait for the same promise, and then each repeats its own work. The field
        // is cleared after a failure too, so that a later operation can try again.
        this.#renewal ??= this.#renewTokens(drive).finally(() => {
          this.#renewal = undefined
        })
        await this.#renewal
        // A second failure isn't caught here again, so an operation causes at most one renewal and
        // can't loop.
        return await work(drive, config)
      }
    } catch (error) {
      throw toSyncError(name, error)
    }
  }

  async #renewTokens(drive: AliYunDrive): Promise<void> {
    const auth = await drive.refreshToken(this.#refreshToken).catch((error) => {
      throw toRenewalError(error)
    })
    // Both tokens are in use before they are stored. If storing fails, the waiting operations
    // fail, but later ones continue with the new tokens.
    drive.accessToken = auth.access_token
    this.#refreshToken = auth.refresh_token
    await this.#storeTokens(auth)
  }
}

/**
 * Returns the error for a failed renewal of the access token. Only a refusal by the drive itself means that the user must
 * authorize the app again. A response that isn't JSON comes from somewhere else, for example a proxy.
 */
function toRenewalError(error: unknown): unknown {
  // Network failures and server errors say nothing about the authorization and are passed on
  // unchanged.
  if (!(error instanceof HttpError) || error.status >= 500) return error
  const refusal = ADriveException.fromText(error.body)
  // Neither an unrecognized body nor a rate limit proves a refusal, so the user isn't asked to
  // authorize again. Other codes become `RefreshTokenInvalid`, keeping the drive's message and
  // request id.
  if (refusal.code === 'Unknown' || refusal.is('TooManyRequests')) return refusal
  return new ADriveException('RefreshTokenInvalid', refusal.message, refusal.requestId)
}

/**
 * Errors that don't come from the drive, including an aborted request, get the operation's name in
 * front, such as `[getFiles] error: …`. Drive errors are sorted by code, and those without a case
 * of their own show their description to the user.
 */
function toSyncError(name: string, cause: unknown): SyncError {
  if (!(cause instanceof ADriveException)) {
    return new SyncError('unknown', `[${name}] error: ${(cause as Error).message}`, { cause })
  }
  if (cause.needsReauthorization) {
    return SyncError.invalidConfig('Aliyun Drive no longer authorizes the app', {
      cause,
      userMessage: S.aliYunReauthorizeRequired,
    })
  }
  if (cause.is('QuotaExhausted.Drive', 'ExceedCapacityForbidden')) {
    return new SyncError('insufficientStorage', cause.description, { cause })
  }
  if (cause.is('TooManyRequests')) return new SyncError('timeout', 'Too many requests', { cause })
  return new SyncError('unknown', cause.description, {
    cause,
    userMessage: S.syncFailedBecause(cause.description),
  })
}
