import { randomInt } from 'node:crypto'
import { once } from 'node:events'
import { classifyError } from '#common/errors/error_reason.ts'
import type { SyncFile } from '#common/records/sync/remote_file.ts'
import { type SyncAction, type SyncOutcome, syncJobKind } from '#common/records/sync/sync_job.ts'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import type { SyncConfig } from '#common/records/sync/sync_run_config.ts'
import { syncPreferencePrefixes, syncServicePriority } from '#common/records/sync/sync_service.ts'
import type { SyncType } from '#common/records/sync/sync_service_titles.ts'
import { type AppCredentials, toSyncConfig } from '#common/records/sync/to_sync_config.ts'
import { WebDAVInfo } from '#common/records/sync/web_dav_info.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { aMinute } from '#common/time/durations.ts'
import type { ThisDeviceFacts } from '#core/device/this_device_facts.ts'
import type { JobContext, Jobs } from '#core/jobs/jobs.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import type { SyncManager } from '#core/sync/engine/sync_manager.ts'
import { isConfigError, syncErrorText } from '#core/sync/errors/sync_error_text.ts'
import { getNetworkTypes, isLoopbackUrl } from './get_network_types.ts'
import { storeSyncPreference } from './store_sync_preference.ts'

interface Parts {
  readonly jobs: Jobs
  readonly settings: KeyValueStore
  readonly thisDevice: ThisDeviceFacts
  readonly manager: SyncManager
  readonly keys: AppCredentials
  readonly untilPhotosReady: (signal: AbortSignal) => Promise<void>
}

type ScheduledType = (typeof syncServicePriority.scheduled)[number]

/** Key in the settings under which the generated device name is stored. */
const generatedNameKey = 'sync_made_up_name'

/**
 * Returns the time in ms since the last sync. If `last` is in the future, the clock was ahead then. In this case the result is
 * infinite, so that a sync is due now and not in years.
 */
function timeSince(last: number): number {
  const passed = now() - last
  return passed < 0 ? Number.POSITIVE_INFINITY : passed
}

/** Decides when to sync, and with which folder, server or cloud drive. Stores the time of the last successful sync. */
export class SyncScheduler {
  readonly #parts: Parts
  #timer: NodeJS.Timeout | undefined
  /**
   * Whether the user was told since the start of the app that a cloud drive hasn't authorized the app. Telling this once is
   * enough.
   */
  #hasReportedDrive = false

  constructor(parts: Parts) {
    this.#parts = parts
  }

  /** Starts the automatic syncs: one now, then one at each interval. */
  schedule(): void {
    this.#parts.settings.onChanged((key) => {
      if (key === 'sync_preference') this.#startTimer()
    })
    this.#startTimer()
    const type = this.#getScheduledType()
    if (type) this.start('sync', type, false)
  }

  /**
   * Called at suitable moments, for example after writing. Syncs with a local folder at once, and with any other location only
   * if its interval has passed.
   */
  syncIfDue(): void {
    const preference = this.preference
    const type = SyncPreference.currentSyncType(preference)
    // Don't start a sync without an authorization by the cloud drive, because it can only fail. The user may have left the app
    // just to authorize it.
    if (!type || this.#isUnauthorized(type)) return
    const passed = timeSince(SyncPreference.lastSyncTime(preference))
    if (type === 'local' || passed >= SyncPreference.currentSyncInterval(preference)) {
      this.start('sync', type, false)
    }
  }

  /**
   * Starts a sync and returns null, or returns a message that says why it can't start. The message is empty if the user needn't
   * see it.
   */
  start(
    action: SyncAction,
    type: SyncType | null = SyncPreference.currentSyncType(this.preference),
    isStartedByUser = true,
    file?: SyncFile,
  ): string | null {
    const { jobs, manager } = this.#parts
    if (!type) return S.configureSyncMethodFirst
    // Only Apple’s devices have iCloud. On all others, a sync with iCloud is skipped without a message.
    if (type === 'iCloud') return null
    if (this.#isSyncing()) return S.syncingInProgressEllipsis
    const obstacle = this.#findObstacle(type, isStartedByUser)
    if (obstacle !== null) return obstacle
    const work = async (config: SyncConfig, job: JobContext): Promise<string> => {
      const options = { ...job, isAutomatic: !isStartedByUser }
      if (action === 'upload') {
        await manager.performBackup(config, options)
        return S.backupSuccess
      }
      if (action === 'download') {
        const snapshotCount = await manager.performRestore(config, options)
        return snapshotCount > 0 ? S.restoreSuccess : S.nothingToRestore
      }
      if (action === 'restore' && file) {
        await manager.restoreDbFile(file, config, options)
        return S.restoreSuccess
      }
      await manager.performSync(config, options)
      return S.syncSuccess
    }
    jobs.start(syncJobKind, (job) => this.#run({ action, type, isStartedByUser }, job, work))
    return null
  }

  #isSyncing(): boolean {
    const jobs = this.#parts.jobs.list()
    return jobs.some(({ kind, status }) => kind === syncJobKind.name && status === 'running')
  }

  get preference(): SyncPreference {
    return this.#parts.settings.record('sync_preference') ?? SyncPreference.of({})
  }

  /** Returns the sync location from which missing or damaged pictures are downloaded again. */
  getPictureSource(): SyncType | undefined {
    return SyncPreference.findActive(this.preference, syncServicePriority.pictures)
  }

  toSyncConfig(type: SyncType): Promise<SyncConfig> {
    const { settings, thisDevice, keys } = this.#parts
    return toSyncConfig(type, {
      preference: this.preference,
      webDav: settings.record('web_dav') ?? WebDAVInfo.of({}),
      deviceModel: thisDevice.deviceModel || this.#generateName(),
      keys,
    })
  }

  /**
   * Returns a generated name for a device whose model is unknown: the app doesn't read the model before the user has accepted
   * the privacy notice, and Android doesn't tell it. Without a name, several such devices would be taken for the same one.
   */
  #generateName(): string {
    const { settings } = this.#parts
    const known = settings.get(generatedNameKey)
    if (typeof known === 'string') return known
    const name = `Diary${randomInt(1000, 10_000)}`
    settings.put(generatedNameKey, name)
    return name
  }

  /** Runs a sync. `work` returns the message for the user about its success. */
  async #run(
    details: Pick<SyncOutcome, 'action' | 'type' | 'isStartedByUser'>,
    job: JobContext,
    work: (config: SyncConfig, job: JobContext) => Promise<string>,
  ): Promise<SyncOutcome> {
    const { action, type, isStartedByUser } = details
    try {
      // Before a sync, wait until pending photos are converted to JPEG. Otherwise both the original and the JPEG would be
      // uploaded. This can take minutes, so the wait also ends when the sync is stopped.
      await Promise.race([this.#parts.untilPhotosReady(job.signal), once(job.signal, 'abort')])
      job.signal.throwIfAborted()
      const message = await work(await this.toSyncConfig(type), job)
      if (action === 'sync')
        this.#change({ [`${syncPreferencePrefixes[type as ScheduledType]}SyncTime`]: now() })
      return { ...details, succeeded: true, message, reconfigure: false }
    } catch (error) {
      job.signal.throwIfAborted()
      const isInvalid = isConfigError(error)
      // The cloud drive has withdrawn the app's authorization, so its stored tokens are deleted.
      if (isInvalid && type === 'aliYunDriver') this.#change({ aliSyncConfig: null })
      if (this.#isUnauthorized(type)) this.#hasReportedDrive = true
      // Whether the user should check the sync settings. If an automatic sync can't reach the server, the settings are probably
      // right. If the user has started the sync, the address may be mistyped.
      const reconfigure = isInvalid && (isStartedByUser || classifyError(error) === 'errorUnexpected')
      return { ...details, succeeded: false, message: syncErrorText(error, type), reconfigure }
    }
  }

  #change(changes: Partial<SyncPreference>): void {
    void storeSyncPreference(this.#parts.settings, changes).catch(() => {})
  }

  /** Whether this sync location is a cloud drive that hasn't authorized the app, or has withdrawn its authorization. */
  #isUnauthorized(type: SyncType): boolean {
    const { aliSyncConfig, baiDuSyncConfig } = this.preference
    return type === 'aliYunDriver' ? !aliSyncConfig : type === 'baiduDriver' && !baiDuSyncConfig
  }

  /**
   * Returns null if a sync can start, otherwise a message for the user that says why not. The message is empty if an automatic
   * sync is skipped silently.
   */
  #findObstacle(type: SyncType, isStartedByUser: boolean): string | null {
    const preference = this.preference
    if (this.#isUnauthorized(type)) {
      if (isStartedByUser && type === 'baiduDriver') return S.invalidBaiduConfig
      // Without an authorization by the cloud drive, the first automatic sync after each start of the app begins anyway and
      // fails. Otherwise the user wouldn't learn that the diary isn't being synced.
      if (!isStartedByUser && this.#hasReportedDrive) return ''
    }
    if (type === 'local') return preference.localSyncDir ? null : S.selectLocalFolderFirstToast
    const url = this.#parts.settings.record('web_dav')?.url ?? ''
    if (type === 'webDav' && isLoopbackUrl(url)) return null
    const connectionTypes = getNetworkTypes()
    if (connectionTypes.size === 0) return S.checkNetwork
    const isMetered = connectionTypes.has('mobile') && !connectionTypes.has('wifi')
    return isMetered && !isStartedByUser && this.#isWifiOnly(type) ? '' : null
  }

  #isWifiOnly(type: SyncType): boolean {
    if (type === 'local' || type === 'localSend') return false
    return this.preference[`${syncPreferencePrefixes[type]}SyncWifiOnly`]
  }

  #getScheduledType(): ScheduledType | undefined {
    return SyncPreference.findActive(this.preference, syncServicePriority.scheduled)
  }

  #startTimer(): void {
    clearInterval(this.#timer)
    const type = this.#getScheduledType()
    if (!type) return
    let lastTry = now()
    const tick = () => {
      const {
        [`${syncPreferencePrefixes[type]}SyncTime` as const]: last,
        [`${syncPreferencePrefixes[type]}SyncInterval` as const]: interval,
      } = this.preference
      if (Math.min(timeSince(last), timeSince(lastTry)) <= interval) return
      this.start('sync', type, false)
      // If the sync can't start yet, for example without Wi-Fi, the next tick tries again.
      if (this.#isSyncing()) lastTry = now()
    }
    // Timers stand still while a phone sleeps, so a long one would end hours late. Therefore the clock is checked every minute.
    // The timer waits slightly longer than the shortest sync interval, so that this interval has certainly passed.
    this.#timer = setInterval(tick, aMinute + 50).unref()
  }
}
