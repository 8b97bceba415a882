import { setTimeout as sleep } from 'node:timers/promises'
import type { Response } from 'undici'
import { classifyError } from '#common/errors/error_reason.ts'
import { boolean, integer, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { SyncFile } from '#common/records/sync/remote_file.ts'
import type { SyncConfig } from '#common/records/sync/sync_run_config.ts'
import { S } from '#common/texts/s.ts'
import { aMinute } from '#common/time/durations.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import type { PairedDevice } from '#core/nearby/paired_device.ts'
import { requestPeer } from '#core/nearby/request_peer.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import { HttpError } from '#core/sync/http/http_error.ts'
import { readText, saveBody } from '#core/sync/http/request.ts'
import type { InitOptions, ISyncRemoteDataController } from '#core/sync/remote/remote_data_controller.ts'

/**
 * Time in ms without any data after which the other device counts as unreachable. The snapshot and the file list may take
 * longer to begin, because the device has to create them first.
 */
const idleTimeout = 5000
const createAgents = async () => {
  const { Agent } = await import('undici')
  const options = { connect: { timeout: idleTimeout }, headersTimeout: idleTimeout, bodyTimeout: idleTimeout }
  return { quick: new Agent(options), patient: new Agent({ ...options, headersTimeout: 2 * aMinute }) }
}

/** Time in ms for which the paired device may be unreachable, for example in a lift or while its Wi-Fi wakes up. */
const reconnectTimeout = aMinute

/** Maximum number of attempts for one download from the paired device. */
const maxAttempts = 5

/**
 * Pause in ms between attempts to start the sync right after the pairing. The other device refuses requests until it has read
 * the answer to its pairing request and its user has compared the digits.
 */
const pairingRetryDelay = 2500
const maxPairingRetries = 5

/** A file in the list that the paired device sends. */
const PeerFile = record('PeerFile', {
  path: text().default(''),
  name: text().default(''),
  size: integer().default(0),
  createTime: integer().default(0),
  isDir: boolean().default(false),
})

interface Parts {
  readonly peer: () => PairedDevice | undefined
  readonly onReceived: (bytes: number) => void
  /** Called when the paired device doesn't respond but may come back. */
  readonly onWaiting: () => void
}

/** Lets the sync read the diary of the paired device, as if that device were a sync location. Nothing is ever written there. */
export class LocalNetworkDataController implements ISyncRemoteDataController {
  readonly #parts: Parts
  #peer: PairedDevice | undefined
  #signal = new AbortController().signal
  #agents: ReturnType<typeof createAgents> | undefined
  /** Resolves to whether the paired device has come back after a lost connection. All transfers wait for this together. */
  #reconnection = Promise.resolve(true)
  #isGone = false

  constructor(parts: Parts) {
    this.#parts = parts
  }

  get password(): string | undefined {
    return this.#peer?.password
  }

  /** Tells the other device that the sync begins, so that it can show this to its user. */
  async init(_: SyncConfig, { signal }: InitOptions): Promise<void> {
    this.#peer = this.#parts.peer()
    this.#signal = signal
    this.#isGone = false
    const begin = () => this.#notify('/syncStart', { action: 'start' })
    for (let left = maxPairingRetries; (await begin()) === 403; left--) {
      if (left === 0) throw toRefusal(403, this.#peer?.refusalText)
      await sleep(pairingRetryDelay, undefined, { signal })
    }
  }

  /** Tells the other device that the sync has ended, and whether it succeeded. */
  async end(succeeded: boolean): Promise<void> {
    const tell = () => this.#notify('/syncStop', { action: 'stop', succeeded })
    const answer = await tell()
    // If the message about the end of the sync doesn't arrive, the other device assumes a failure. So send it again.
    if (succeeded && answer === undefined) await tell()
    await this.#closeAgents('close')
  }

  async getFiles(): Promise<readonly SyncFile[]> {
    const list = await this.#withRetries(async () => {
      return JSON.parse(await readText(await this.#get('/files?dir=media', 'patient')))
    }, 'The files can’t be listed')
    if (!Array.isArray(list)) throw new SyncError('network', 'The other device sent no valid file list')
    const files: SyncFile[] = []
    try {
      await forEachYielding(list, (json) => {
        const { isDir, ...file } = PeerFile.fromJson(json)
        // Skip files without a valid size in the other device's list: their download would have no limit.
        if (!isDir && file.size >= 0) files.push(file)
      })
    } catch (cause) {
      throw new SyncError('network', 'The other device sent no valid file list', { cause })
    }
    return files
  }

  downloadFile({ path, size }: SyncFile, draft: string): Promise<void> {
    const encodedPath = encodeURIComponent(encodeURIComponent(path))
    const kind = path === SyncFile.localSendDatabaseFile.path ? 'patient' : 'quick'
    return this.#withRetries(async () => {
      const response = await this.#get(`/download?filePath=${encodedPath}`, kind)
      await saveBody(response, draft, size, this.#parts.onReceived)
    }, 'The file can’t be fetched')
  }

  async uploadFile(): Promise<void> {}
  async deleteFile(): Promise<void> {}

  /** Sends a message to the paired device. Returns the status of the response, or undefined if the device doesn't respond. */
  async #notify(path: string, message: object): Promise<number | undefined> {
    const peer = this.#peer
    if (!peer) throw toRefusal(403)
    const [headers, body] = [peer.headers('POST', path), JSON.stringify(message)]
    const answer = await requestPeer(peer.url(path), { body, headers }).catch(() => undefined)
    return answer?.status
  }

  async #get(path: string, kind: 'quick' | 'patient'): Promise<Response> {
    const peer = this.#peer
    if (!peer) throw toRefusal(403)
    const headers = peer.headers('GET', path)
    const { [kind]: dispatcher } = await this.#getAgents()
    const { fetch } = await import('undici')
    const response = await fetch(peer.url(path), { headers, dispatcher, signal: this.#signal })
    if (response.ok) return response
    await response.body?.cancel()
    if (response.status === 404 && path.startsWith('/download')) {
      // The other device has deleted the file after listing it.
      throw new SyncError('unknown', 'The other device has no such file', { userMessage: S.fileNotFound })
    }
    throw toRefusal(response.status)
  }

  #getAgents() {
    this.#agents ??= createAgents()
    return this.#agents
  }

  async #closeAgents(how: 'close' | 'destroy'): Promise<void> {
    const agents = this.#agents
    this.#agents = undefined
    const left = await agents
    await Promise.all([left?.quick[how](), left?.patient[how]()])
  }

  /**
   * Calls `download` again if the connection to the paired device breaks. Gives up if that device doesn't come back or refuses
   * the request, or if this device has caused the error.
   */
  async #withRetries<Result>(download: () => Promise<Result>, failure: string): Promise<Result> {
    for (let left = maxAttempts; ; left--) {
      const agents = this.#getAgents()
      try {
        return await download()
      } catch (cause) {
        if (cause instanceof SyncError || isLocalError(cause)) throw SyncError.of(cause, failure)
        this.#signal.throwIfAborted()
        // Another transfer may have noticed the lost connection before this one.
        if (agents === this.#agents && !this.#isGone) this.#reconnection = this.#waitForDevice()
        if (!(await this.#reconnection) || left === 1)
          throw new SyncError('network', failure, { cause, userMessage: S.peerHasLeft })
      }
    }
  }

  /**
   * Waits until the paired device responds again. Closes the old connections, because the system would retry them less and less
   * often. This also interrupts all other transfers, which then wait here too.
   */
  async #waitForDevice(): Promise<boolean> {
    void this.#closeAgents('destroy')
    const end = performance.now() + reconnectTimeout
    for (let pings = 0; performance.now() < end; pings++) {
      if (pings === 1) this.#parts.onWaiting()
      try {
        await requestPeer(this.#peer?.url('/ping') ?? '', { timeout: 1000 })
        return true
      } catch (error) {
        // The other device is reachable, but its user has closed the page. So it no longer knows this device.
        if ((error as NodeJS.ErrnoException).code === 'ECONNREFUSED') break
      }
      await sleep(500, undefined, { signal: this.#signal })
    }
    this.#isGone = true
    return false
  }
}

/** Whether this device has caused the error, for example with a full disk. */
const isLocalError = (error: unknown) => ['errorNoSpace', 'errorNoAccess'].includes(classifyError(error))

const toRefusal = (status: number, userMessage = S.peerHasForgotten) =>
  new SyncError(status === 403 ? 'authentication' : 'unknown', 'The other device refuses', {
    cause: new HttpError('The other device', status),
    ...(status === 403 && { userMessage }),
    // The status 423 means that the diary on the other device is locked, or that its page was closed.
    ...(status === 423 && { userMessage: S.peerHasLeft }),
  })
