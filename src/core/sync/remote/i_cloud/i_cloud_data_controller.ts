import { basename } from 'node:path'
import type { SyncFile } from '#common/records/sync/remote_file.ts'
import type { SyncConfig } from '#common/records/sync/sync_run_config.ts'
import { S } from '#common/texts/s.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import type { ISyncRemoteDataController } from '#core/sync/remote/remote_data_controller.ts'

/** A file in the app's iCloud container. `path` is relative to the container. */
export interface CloudFile {
  readonly path: string
  readonly size: number
  readonly createTime: number
}

/** Functions of Apple's systems by which the app accesses files in iCloud. */
export interface ICloudBridge {
  gather(container: string): Promise<readonly CloudFile[]>
  upload(container: string, localPath: string, path: string): Promise<void>
  download(container: string, path: string, localPath: string): Promise<void>
  delete(container: string, path: string): Promise<void>
}

/** Error of a function that accesses iCloud. `E_CTR`: the app's container can't be used. `E_FNF`: the file doesn't exist. */
export class PlatformError extends Error {
  readonly code: string

  constructor(code: string, message: string) {
    super(message)
    this.code = code
  }
}

const refuse = () => Promise.reject(new PlatformError('E_CTR', 'No iCloud on this device'))

/** Replaces the iCloud functions on devices without iCloud: all calls fail. */
export const noICloud: ICloudBridge = { gather: refuse, upload: refuse, download: refuse, delete: refuse }

/** Syncs through the app's container in iCloud. */
export class ICloudDataController implements ISyncRemoteDataController {
  readonly #bridge: ICloudBridge
  #container = ''

  constructor(bridge: ICloudBridge) {
    this.#bridge = bridge
  }

  async init(config: SyncConfig): Promise<void> {
    if (config.runtimeType !== 'iCloud') throw SyncError.invalidConfig()
    if (this.#container === config.containerId) return
    await this.#perform('init', () => this.#bridge.gather(config.containerId))
    this.#container = config.containerId
  }

  /** Returns all files of the app's iCloud container, oldest first. The container can't list a single folder. */
  getFiles(): Promise<readonly SyncFile[]> {
    return this.#perform('getFiles', async () => {
      const files = await this.#bridge.gather(this.#container)
      return files
        .map((file) => ({ ...file, name: basename(file.path) }))
        .sort((a, b) => a.createTime - b.createTime)
    })
  }

  uploadFile(localPath: string, remoteDir: string): Promise<void> {
    const path = `${remoteDir}/${basename(localPath)}`
    return this.#perform('uploadFile', () => this.#bridge.upload(this.#container, localPath, path))
  }

  downloadFile({ path }: SyncFile, draft: string): Promise<void> {
    return this.#perform('downloadFile', () => this.#bridge.download(this.#container, path, draft))
  }

  deleteFile({ path }: SyncFile): Promise<void> {
    return this.#perform('deleteFile', () => this.#bridge.delete(this.#container, path))
  }

  async #perform<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
    try {
      return await work()
    } catch (cause) {
      const [code, message] = cause instanceof PlatformError ? [cause.code, cause.message] : []
      if (code === 'E_CTR') {
        throw SyncError.invalidConfig('No permission for iCloud', {
          cause,
          userMessage: S.invalidICloudConfig,
        })
      }
      if (code === 'E_FNF')
        throw new SyncError('network', 'iCloud has no such file', {
          cause,
          userMessage: S.syncFileIsNotThere,
        })
      const logMessage = code ? `iCloud: ${message}` : `[${name}] error: ${(cause as Error).message}`
      throw new SyncError('unknown', logMessage, { cause })
    }
  }
}
