import type { ServerResponse } from 'node:http'
import type {
  LocalNetworkSyncType,
  LocalNetworkTransfer,
} from '#common/records/nearby/local_network_status.ts'
import { type SyncOutcome, syncJobKind } from '#common/records/sync/sync_job.ts'
import { SyncConfig } from '#common/records/sync/sync_run_config.ts'
import { S } from '#common/texts/s.ts'
import { systemTime } from '#common/time/clock.ts'
import type { JobContext, Jobs } from '#core/jobs/jobs.ts'
import type { SyncManager } from '#core/sync/engine/sync_manager.ts'
import { syncErrorText } from '#core/sync/errors/sync_error_text.ts'
import type { SyncLog } from '#core/sync/log/sync_log.ts'
import type { LocalNetworkDataController } from '#core/sync/remote/paired_device_read_only/local_network_data_controller.ts'
import { OutgoingTransferEndDetector } from './outgoing_transfer_end_detector.ts'
import type { PairedDevice } from './paired_device.ts'
import { requestPeer } from './request_peer.ts'

interface Parts {
  readonly jobs: Jobs
  readonly log: SyncLog
  readonly syncs: SyncManager
  readonly remote: LocalNetworkDataController
  readonly config: () => Promise<SyncConfig>
  readonly peer: () => PairedDevice | undefined
  readonly changed: () => void
}

const outcome = {
  type: 'localSend',
  succeeded: true,
  message: '',
  isStartedByUser: true,
  reconfigure: false,
} as const satisfies Partial<SyncOutcome>

/** Runs syncs with the paired device, in both directions, and knows what the page shows about them. */
export class PairedDeviceSync {
  readonly #parts: Parts
  #pull: LocalNetworkTransfer | undefined
  #outgoing: OutgoingTransferEndDetector | undefined
  /**
   * Resolves when the job has ended that shows the other device's download of this diary. Resolves at once if there was no such
   * job, because another sync was running.
   */
  #outgoingJob: Promise<unknown> = Promise.resolve()
  /** Whether the sync log belongs to the other device's download of this diary, and not to a sync that was already running. */
  #hasLog = false
  /** Whether this device's user has asked the other device to download the diary, and must be told the result. */
  #isPushPending = false
  #pushedAt = 0

  constructor(parts: Parts) {
    this.#parts = parts
  }

  get transfer(): LocalNetworkTransfer | null {
    return this.#pull ?? (this.#outgoing ? this.#createTransfer('push') : null)
  }

  /** Time in ms at which this device last asked the other one to download the diary. */
  get pushedAt(): number {
    return this.#pushedAt
  }

  /** Starts a sync with the paired device. Returns null, or a message for the user that says why it can't start. */
  async start(type: LocalNetworkSyncType): Promise<string | null> {
    if (this.#isSyncing) return S.syncAlreadyRunningToast
    const hasSucceeded = type === 'push' || (await this.#startPull())
    if (type === 'pull') return null
    // A two-way sync begins with the download of the other diary. If that has failed, the success of the second half must not
    // be reported to the user.
    return this.#askRemoteToPull(hasSucceeded)
  }

  /** Downloads the diary of the other device, whose user has asked for it. */
  pullOnRequest(): void {
    if (this.#isSyncing) throw new Error('A sync is already running')
    void this.#startPull()
  }

  showSpeed(speed: string): void {
    if (this.#pull) this.#pull = { ...this.#pull, speed }
    this.#parts.changed()
  }

  /** Must be called when the other device starts to download this diary. */
  handleRemoteStart(): void {
    if (this.#outgoing) return
    const outgoing = new OutgoingTransferEndDetector()
    this.#outgoing = outgoing
    this.#parts.changed()
    void outgoing.ended.then(() => {
      this.#outgoing = undefined
      this.#parts.changed()
    })
    // If another sync is already running, it continues, and its log must not contain this download.
    if (this.#isSyncing) return
    this.#outgoingJob = this.#run((job) => this.#serve(outgoing, job))
  }

  /** Must be called when the other device has ended its download. Resolves when this device can sync again. */
  async handleRemoteStop(succeeded: boolean): Promise<void> {
    const outgoing = this.#outgoing
    outgoing?.end(succeeded)
    await outgoing?.ended
    await this.#outgoingJob
  }

  trackResponse(response: ServerResponse): void {
    this.#outgoing?.track(response)
  }

  logSentFile(line: string): void {
    if (this.#hasLog) this.#parts.log.write(line)
  }

  /** Ends the other device's download of this diary as failed. */
  stop(): void {
    this.#outgoing?.end(false)
  }

  get #isSyncing(): boolean {
    return this.#parts.jobs
      .list()
      .some(({ kind, status }) => kind === syncJobKind.name && status === 'running')
  }

  /**
   * Runs `work` as a job of the kind `syncJobKind`. Resolves to whether it has succeeded, once the job list shows that it has
   * ended.
   */
  #run(work: (job: JobContext) => Promise<SyncOutcome>): Promise<boolean> {
    return new Promise((resolve) => {
      let hasSucceeded = false
      const perform = async (job: JobContext) => {
        const outcome = await work(job)
        hasSucceeded = outcome.succeeded
        return outcome
      }
      this.#parts.jobs.start(syncJobKind, (job) =>
        perform(job).finally(() => setImmediate(() => resolve(hasSucceeded))),
      )
    })
  }

  #startPull = () =>
    this.#run(async (job): Promise<SyncOutcome> => {
      const { syncs, remote, config, changed } = this.#parts
      this.#pull = this.#createTransfer('pull')
      changed()
      let succeeded = false
      try {
        await syncs.startLocalNetworkSync(await config(), job)
        succeeded = true
        return { ...outcome, action: 'download', message: S.syncSuccess }
      } catch (error) {
        job.signal.throwIfAborted()
        return { ...outcome, action: 'download', succeeded, message: syncErrorText(error, 'localSend') }
      } finally {
        await remote.end(succeeded).catch(() => {})
        this.#pull = undefined
        changed()
      }
    })

  async #serve(outgoing: OutgoingTransferEndDetector, { signal }: JobContext): Promise<SyncOutcome> {
    signal.addEventListener('abort', () => outgoing.end(false))
    const isStartedByUser = this.#isPushPending
    this.#isPushPending = false
    const { deviceName } = await this.#parts.config()
    const config = SyncConfig.local.of({
      deviceName,
      dbFilePrefix: 'local',
      rootDir: '',
      mediaDir: 'media',
      filterSelf: false,
    })
    this.#hasLog = true
    const succeeded = await this.#parts.syncs.serve(config, outgoing.ended).finally(() => {
      this.#hasLog = false
    })
    const message = succeeded ? S.syncSuccess : S.syncFailedPleaseRetryLater
    return { ...outcome, action: 'upload', succeeded, message, isStartedByUser }
  }

  /**
   * Asks the other device to download this diary, but doesn't wait for the download. The other device reports its start by a
   * request of its own.
   */
  async #askRemoteToPull(showsResult: boolean): Promise<string | null> {
    const peer = this.#parts.peer()
    if (!peer) return S.peerHasForgotten
    const path = '/nowYouToPull'
    this.#isPushPending = showsResult
    this.#pushedAt = systemTime()
    const answer = await requestPeer(peer.url(path), { headers: peer.headers('GET', path) }).catch(
      () => undefined,
    )
    if (answer?.status === 200) return null
    this.#isPushPending = false
    if (!answer) return S.peerHasLeft
    return answer.status === 403 ? peer.refusalText : S.syncFailedPleaseRetryLater
  }

  #createTransfer = (type: LocalNetworkTransfer['type']): LocalNetworkTransfer => ({
    type,
    otherDevice: this.#parts.peer()?.device.name ?? '',
    speed: '',
  })
}
