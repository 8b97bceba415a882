import { randomUUID } from 'node:crypto'
import { stat } from 'node:fs/promises'
import { basename } from 'node:path'
import { classifyError } from '#common/errors/error_reason.ts'
import type { SyncFile } from '#common/records/sync/remote_file.ts'
import type { SyncConfig } from '#common/records/sync/sync_run_config.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { aDay, aMinute } from '#common/time/durations.ts'
import { sleep } from '#common/time/sleep.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import { HttpError, isServerError } from '#core/sync/http/http_error.ts'
import type { InitOptions, ISyncRemoteDataController } from '#core/sync/remote/remote_data_controller.ts'
import { type DavAccount, DavClient } from './dav_client.ts'

/** Minimum time in ms for each transfer with the WebDAV server JianGuoYun, which blocks users who send too many requests. */
const minTransferTime = 1500

/**
 * Prefix of temporary file names on the server. An upload gets its real name when it is complete. A temporary file that is
 * older than a day was left by an interrupted upload.
 */
const draftPrefix = 'diary-part-'
const maxDraftAge = aDay

/** Maximum time in ms for the few short requests that connect to a server. Its disks may have to start first. */
const connectTimeout = 2 * aMinute

const isBusy = (error: unknown) => error instanceof HttpError && [429, 503].includes(error.status)

/**
 * Whether the user's settings are probably right although the server can't be used. If it can't be reached, this is only known
 * from an earlier sync: its address may be mistyped.
 */
function isServerProblem(error: unknown, hasWorked: boolean): boolean {
  if (error instanceof HttpError) return isServerError(error.status) || [429, 507].includes(error.status)
  const reason = classifyError(error)
  return reason === 'errorTooSlow' || (reason === 'errorNoNetwork' && hasWorked)
}

function toSyncError(name: string, cause: unknown): SyncError {
  const status = cause instanceof HttpError ? cause.status : 0
  const type = status === 507 ? 'insufficientStorage' : isBusy(cause) ? 'timeout' : 'unknown'
  // Many servers accept no files above 1 MB until their owner changes that.
  const userMessage = status === 413 ? S.serverRefusesLargeFiles : undefined
  return new SyncError(type, `[${name}] error: ${(cause as Error).message}`, { cause, userMessage })
}

/** Syncs through a folder on a WebDAV server. */
export class WebDavDataController implements ISyncRemoteDataController {
  readonly #rateLimitedHost: string
  readonly #draft = draftPrefix + randomUUID()
  #client: DavClient | undefined
  #account = ''
  #snapshotFolder = ''
  #isRateLimited = false
  #canMove = true
  #signal = new AbortController().signal

  constructor(jianGuoYunHost: string) {
    this.#rateLimitedHost = jianGuoYunHost
  }

  async init(config: SyncConfig, { signal, isTest }: InitOptions): Promise<void> {
    if (config.runtimeType !== 'webDav') throw SyncError.invalidConfig()
    const { url, user, password, rootDir, mediaDir } = config
    const account: DavAccount = { url, user, password }
    this.#signal = signal
    this.#snapshotFolder = rootDir
    if (this.#client && this.#account === JSON.stringify(account) && !isTest) return
    this.#client = undefined
    // Node.js 20 can discard an `AbortSignal.timeout` before it fires, if only `AbortSignal.any` refers to it.
    const late = new AbortController()
    const timer = setTimeout(
      () => late.abort(new DOMException('The server does not respond', 'TimeoutError')),
      connectTimeout,
    )
    const stop = AbortSignal.any([signal, late.signal])
    try {
      const client = new DavClient(account)
      await client.ping(stop)
      await client.makeFolder(rootDir, stop)
      await client.makeFolder(mediaDir, stop)
      await client.sizeOf(`${mediaDir}/`, stop)
      this.#client = client
      this.#account = JSON.stringify(account)
      this.#isRateLimited = url.includes(this.#rateLimitedHost)
      this.#canMove = true
    } catch (cause) {
      if (cause instanceof SyncError) throw cause
      if (isServerProblem(cause, config.isKnown)) throw toSyncError('init', cause)
      throw SyncError.invalidConfig('The server can’t be used', { cause })
    } finally {
      clearTimeout(timer)
    }
  }

  getFiles(dir: string): Promise<readonly SyncFile[]> {
    // There are only a few snapshots. The media files have a folder of their own.
    const isEasy = dir === this.#snapshotFolder
    const listing = this.#perform('getFiles', async (client) => {
      const entries = await client.list(dir, { signal: this.#signal, isEasy })
      const files: SyncFile[] = []
      for (const { name, isFolder, size, createTime } of entries) {
        const path = `${dir}/${name}`
        if (isFolder) continue
        if (!name.startsWith(draftPrefix)) files.push({ path, name, size, createTime })
        else if (createTime > 0 && createTime < now() - maxDraftAge) await client.remove(path, this.#signal)
      }
      return files
    })
    return listing.catch((cause) => {
      if (!isEasy || classifyError(cause) !== 'errorTooSlow') throw cause
      // Ends the sync. Each further request would wait for the same server, for minutes.
      throw new SyncError('fatal', 'The server has stopped responding', { cause })
    })
  }

  uploadFile(localPath: string, remoteDir: string): Promise<void> {
    const target = `${remoteDir}/${basename(localPath)}`
    const draft = `${remoteDir}/${this.#draft}`
    return this.#perform('uploadFile', async (client) => {
      // The server JianGuoYun stores only complete files and limits the number of requests, so upload under the real name at
      // once.
      if (this.#isRateLimited) return this.#throttled(() => client.upload(localPath, target, this.#signal))
      if (this.#canMove) {
        await this.#uploadAndCheck(client, localPath, draft)
        const hasMoved = await client.move(draft, target, this.#signal).then(
          () => true,
          (error) => {
            // Behind some proxies, a server doesn't recognize its own URL in the `Destination` header and refuses to move the
            // file.
            if (error instanceof HttpError) return false
            throw error
          },
        )
        if (hasMoved) return
        await client.remove(draft, this.#signal)
      }
      await this.#uploadAndCheck(client, localPath, target)
      // The upload under the real name has worked. So the server refuses to rename files in general, and not just this file.
      this.#canMove = false
    })
  }

  downloadFile({ path, size }: SyncFile, draft: string): Promise<void> {
    return this.#perform('downloadFile', (client) =>
      this.#throttled(() => client.download(path, size, draft, this.#signal)),
    )
  }

  deleteFile({ path }: SyncFile): Promise<void> {
    return this.#perform('deleteFile', (client) => client.remove(path, this.#signal))
  }

  async #uploadAndCheck(client: DavClient, file: string, path: string): Promise<void> {
    await client.upload(file, path, this.#signal)
    const [{ size }, uploadedSize] = [await stat(file), await client.sizeOf(path, this.#signal)]
    if (uploadedSize < 0 || uploadedSize === size) return
    await client.remove(path, this.#signal)
    throw new Error(`Only ${uploadedSize} of ${size} bytes were uploaded`)
  }

  async #throttled(work: () => Promise<void>): Promise<void> {
    const start = performance.now()
    try {
      await work()
    } finally {
      const remainingTime = minTransferTime - (performance.now() - start)
      if (this.#isRateLimited && remainingTime > 0) await sleep(remainingTime)
    }
  }

  async #perform<Result>(name: string, work: (client: DavClient) => Promise<Result>): Promise<Result> {
    if (!this.#client) throw SyncError.invalidConfig()
    try {
      return await work(this.#client)
    } catch (cause) {
      // The next sync connects again and creates missing folders. The user may have deleted them on the server.
      this.#account = ''
      if (!(cause instanceof HttpError && cause.status === 401)) throw toSyncError(name, cause)
      // The server no longer accepts the user name or password, so the rest of this sync needn't try.
      this.#client = undefined
      throw SyncError.invalidConfig('The server refuses the account', { cause })
    }
  }
}
