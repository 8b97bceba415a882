import { setTimeout as sleep } from 'node:timers/promises'
import type { Response } from 'undici'
import { reasonOf } from '#common/errors/error_reason.ts'
import { boolean, integer, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { SyncConfig } from '#common/records/sync/sync_config.ts'
import { SyncFile } from '#common/records/sync/sync_file.ts'
import { S } from '#common/texts/s.ts'
import { aMinute } from '#common/time/durations.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import { HttpError } from '#core/sync/http/http_error.ts'
import { saveBody, textOf } from '#core/sync/http/request.ts'
import type { InitOptions, ISyncRemoteDataController } from '#core/sync/remote/remote_data_controller.ts'
import { requestPeer } from './ask.ts'
import type { Peer } from './peer.ts'

/** The time in which a device in the same room answers, if it is there. Only a snapshot has to be made before it comes. */
const silence = 5000
const newLines = async () => {
  const { Agent } = await import('undici')
  const options = { connect: { timeout: silence }, headersTimeout: silence, bodyTimeout: silence }
  return { quick: new Agent(options), patient: new Agent({ ...options, headersTimeout: 2 * aMinute }) }
}

/** The time for which the device may be gone: in the lift, or while its Wi-Fi wakes up. */
const patience = aMinute

/** How often the device may be gone during one file. */
const tries = 5

/**
 * The device that asked for the pairing lets nobody in before it has read the answer, and its person has compared the
 * digits.
 */
const pauseUntilPaired = 2500
const triesUntilPaired = 5

/** A file as the other device tells of it. */
const PeerFile = record('PeerFile', {
  path: text().default(''),
  name: text().default(''),
  size: integer().default(0),
  createTime: integer().default(0),
  isDir: boolean().default(false),
})

interface Parts {
  readonly peer: () => Peer | undefined
  readonly received: (bytes: number) => void
  /** The device doesn't answer, and may come back. */
  readonly waits: () => void
}

/** The paired device, as a place from which the sync fetches a diary. Nothing is ever written there. */
export class LocalNetworkDataController implements ISyncRemoteDataController {
  readonly #parts: Parts
  #peer: Peer | undefined
  #signal = new AbortController().signal
  #lines: ReturnType<typeof newLines> | undefined
  /** All transfers wait for the device together; it resolves to whether it has come back. */
  #return = Promise.resolve(true)
  #isGone = false

  constructor(parts: Parts) {
    this.#parts = parts
  }

  get password(): string | undefined {
    return this.#peer?.password
  }

  /** Tells the other device, whose person sees from now on that their diary is taken over. */
  async init(_: SyncConfig, { signal }: InitOptions): Promise<void> {
    this.#peer = this.#parts.peer()
    this.#signal = signal
    this.#isGone = false
    const begin = () => this.#tell('/syncStart', { action: 'start' })
    for (let left = triesUntilPaired; (await begin()) === 403; left--) {
      if (left === 0) throw refused(403)
      await sleep(pauseUntilPaired, undefined, { signal })
    }
  }

  /** Tells the other device that its person need not wait any longer. */
  async end(succeeded: boolean): Promise<void> {
    const tell = () => this.#tell('/syncStop', { action: 'stop', succeeded })
    const answer = await tell()
    // Without that word the other device takes it for a failure.
    if (succeeded && answer === undefined) await tell()
    await this.#leaveLines('close')
  }

  async getFiles(): Promise<readonly SyncFile[]> {
    const list = await this.#untilItComes(async () => {
      return JSON.parse(await textOf(await this.#get('/files?dir=media', 'patient')))
    }, 'The files can’t be listed')
    if (!Array.isArray(list)) throw new SyncError('network', 'The other device answered no list')
    const files: SyncFile[] = []
    try {
      await forEachYielding(list, (json) => {
        const { isDir, ...file } = PeerFile.fromJson(json)
        // By its size it is known when more comes.
        if (!isDir && file.size >= 0) files.push(file)
      })
    } catch (cause) {
      throw new SyncError('network', 'The other device answered no list', { cause })
    }
    return files
  }

  downloadFile({ path, size }: SyncFile, draft: string): Promise<void> {
    const wanted = encodeURIComponent(encodeURIComponent(path))
    const line = path === SyncFile.localSendDatabaseFile.path ? 'patient' : 'quick'
    return this.#untilItComes(async () => {
      const response = await this.#get(`/download?filePath=${wanted}`, line)
      await saveBody(response, draft, size, this.#parts.received)
    }, 'The file can’t be fetched')
  }

  async uploadFile(): Promise<void> {}
  async deleteFile(): Promise<void> {}

  /** Answers the status, or nothing where the device doesn't answer: the run itself finds out whether it comes back. */
  async #tell(path: string, message: object): Promise<number | undefined> {
    const peer = this.#peer
    if (!peer) throw refused(403)
    const [headers, body] = [peer.headers('POST', path), JSON.stringify(message)]
    const answer = await requestPeer(peer.address(path), { body, headers }).catch(() => undefined)
    return answer?.status
  }

  async #get(path: string, line: 'quick' | 'patient'): Promise<Response> {
    const peer = this.#peer
    if (!peer) throw refused(403)
    const headers = peer.headers('GET', path)
    const { [line]: dispatcher } = await this.#openLines()
    const { fetch } = await import('undici')
    const response = await fetch(peer.address(path), { headers, dispatcher, signal: this.#signal })
    if (response.ok) return response
    await response.body?.cancel()
    throw refused(response.status)
  }

  #openLines() {
    this.#lines ??= newLines()
    return this.#lines
  }

  async #leaveLines(how: 'close' | 'destroy'): Promise<void> {
    const lines = this.#lines
    this.#lines = undefined
    const left = await lines
    await Promise.all([left?.quick[how](), left?.patient[how]()])
  }

  /** Begins a file anew when the connection breaks off, unless the device is gone for good or can't read the file. */
  async #untilItComes<Result>(fetchIt: () => Promise<Result>, failure: string): Promise<Result> {
    for (let left = tries; ; left--) {
      const lines = this.#openLines()
      try {
        return await fetchIt()
      } catch (cause) {
        if (cause instanceof SyncError || isOurs(cause)) throw SyncError.of(cause, failure)
        this.#signal.throwIfAborted()
        // Another transfer may have noticed it before this one.
        if (lines === this.#lines && !this.#isGone) this.#return = this.#waitForIt()
        if (!(await this.#return) || left === 1)
          throw new SyncError('network', failure, { cause, words: S.peerHasLeft })
      }
    }
  }

  /**
   * Waits by new connections: over the old ones the system tries again ever more seldom, and would go on doing so for as
   * long as the device was gone. All other transfers end here, and wait too.
   */
  async #waitForIt(): Promise<boolean> {
    void this.#leaveLines('destroy')
    const end = performance.now() + patience
    for (let pings = 0; performance.now() < end; pings++) {
      if (pings === 1) this.#parts.waits()
      try {
        await requestPeer(this.#peer?.address('/ping') ?? '', { silence: 1000 })
        return true
      } catch (error) {
        // It is there, but its person has closed the door, and then it has forgotten this device.
        if ((error as NodeJS.ErrnoException).code === 'ECONNREFUSED') break
      }
      await sleep(500, undefined, { signal: this.#signal })
    }
    this.#isGone = true
    return false
  }
}

/** Whether it is this device's own fault, as a full disk is. */
const isOurs = (error: unknown) => ['errorNoSpace', 'errorNoAccess'].includes(reasonOf(error))

const refused = (status: number) =>
  new SyncError(status === 403 ? 'authentication' : 'unknown', 'The other device refuses', {
    cause: new HttpError('The other device', status),
    ...(status === 403 && { words: S.peerHasForgotten }),
    // Its diary is locked, or its page has gone.
    ...(status === 423 && { words: S.peerHasLeft }),
  })
