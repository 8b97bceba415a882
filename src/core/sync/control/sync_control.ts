import { randomInt } from 'node:crypto'
import { once } from 'node:events'
import { reasonOf } from '#common/errors/error_reason.ts'
import { placePrefix } from '#common/records/sync/place_prefix.ts'
import type { SyncConfig } from '#common/records/sync/sync_config.ts'
import type { SyncFile } from '#common/records/sync/sync_file.ts'
import { type SyncAction, type SyncOutcome, syncJob } from '#common/records/sync/sync_job.ts'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import type { SyncType } from '#common/records/sync/sync_type.ts'
import { type ServiceKeys, toSyncConfig } from '#common/records/sync/to_sync_config.ts'
import { WebDAVInfo } from '#common/records/sync/web_dav_info.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import type { ThisDevice } from '#core/device/this_device.ts'
import type { Jobs, Task } from '#core/jobs/jobs.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import type { SyncManager } from '#core/sync/engine/sync_manager.ts'
import { isConfigError, syncErrorText } from '#core/sync/errors/sync_error_text.ts'
import { changePreference } from './change_preference.ts'
import { connections, isOnThisDevice } from './connections.ts'

interface Parts {
  readonly jobs: Jobs
  readonly settings: KeyValueStore
  readonly thisDevice: ThisDevice
  readonly manager: SyncManager
  readonly keys: ServiceKeys
  readonly photosAreReady: (signal: AbortSignal) => Promise<void>
}

/** The places that the timer looks after, in its order. */
const scheduled = ['aliYunDriver', 'baiduDriver', 'webDav', 'local'] as const

type Scheduled = (typeof scheduled)[number]

/** The setting with the name that a device has among others until somebody gives it one. */
const madeUpName = 'sync_made_up_name'

/** A clock that was ahead for a while, and was set right, must not keep the diary from its syncs for years. */
function since(last: number): number {
  const passed = now() - last
  return passed < 0 ? Number.POSITIVE_INFINITY : passed
}

/** Decides when a sync runs and where, and keeps what comes of it. */
export class SyncControl {
  readonly #parts: Parts
  #timer: NodeJS.Timeout | undefined
  /** The person knows that a drive doesn't let the diary in. Once between two starts is enough. */
  #hasToldOfDrive = false

  constructor(parts: Parts) {
    this.#parts = parts
  }

  /** From here on the diary syncs by itself. */
  schedule(): void {
    this.#parts.settings.onChanged((key) => {
      if (key === 'sync_preference') this.#startTimer()
    })
    this.#startTimer()
    const place = this.#scheduled()
    if (place) this.start('sync', place, false)
  }

  /** For moments that suit. What lies in a folder is at hand; every other place is asked at its interval at most. */
  syncIfDue(): void {
    const preference = this.preference
    const type = SyncPreference.currentSyncType(preference)
    // While somebody lets the diary in, they leave it for the drive's page.
    if (!type || this.#isShutOut(type)) return
    const passed = since(SyncPreference.lastSyncTime(preference))
    if (type === 'local' || passed >= SyncPreference.currentSyncInterval(preference)) {
      this.start('sync', type, false)
    }
  }

  /** Begins it, or answers in one line what keeps it from beginning. */
  start(
    deed: SyncAction,
    type = SyncPreference.currentSyncType(this.preference),
    asked = true,
    file?: SyncFile,
  ): string | null {
    const { jobs, manager } = this.#parts
    if (!type) return S.configureSyncMethodFirst
    // Only Apple's devices have it.
    if (type === 'iCloud') return null
    if (jobs.list().some(({ kind, status }) => kind === syncJob.name && status === 'running')) {
      return S.syncingInProgressEllipsis
    }
    const hindrance = this.#hindrance(type, asked)
    if (hindrance !== null) return hindrance
    const work = (config: SyncConfig, task: Task): Promise<void> => {
      const options = { ...task, isAutomatic: !asked }
      if (deed === 'upload') return manager.performBackup(config, options)
      if (deed === 'download') return manager.performRestore(config, options)
      if (deed === 'restore' && file) return manager.restoreDbFile(file, config, options)
      return manager.performSync(config, options)
    }
    jobs.start(syncJob, (task) => this.#run({ deed, type, asked }, task, work))
    return null
  }

  get preference(): SyncPreference {
    return this.#parts.settings.record('sync_preference') ?? SyncPreference.of({})
  }

  /** Where a picture is fetched again. */
  placeOfPictures(): SyncType | undefined {
    const { iCloudSync, webDAVSync, aliYunSync, baiduSync, localSync } = this.preference
    if (iCloudSync) return 'iCloud'
    if (webDAVSync) return 'webDav'
    if (aliYunSync) return 'aliYunDriver'
    if (baiduSync) return 'baiduDriver'
    return localSync ? 'local' : undefined
  }

  toSyncConfig(type: SyncType): Promise<SyncConfig> {
    const { settings, thisDevice, keys } = this.#parts
    return toSyncConfig(type, {
      preference: this.preference,
      webDav: settings.record('web_dav') ?? WebDAVInfo.of({}),
      deviceModel: thisDevice.deviceModel || this.#madeUpName(),
      keys,
    })
  }

  /** Until the person agrees to it, nobody looks how the device is called. Without any name it would be taken for others. */
  #madeUpName(): string {
    const { settings } = this.#parts
    const known = settings.get(madeUpName)
    if (typeof known === 'string') return known
    const name = `Diary${randomInt(1000, 10_000)}`
    settings.put(madeUpName, name)
    return name
  }

  async #run(
    facts: Pick<SyncOutcome, 'deed' | 'type' | 'asked'>,
    task: Task,
    work: (config: SyncConfig, task: Task) => Promise<void>,
  ): Promise<SyncOutcome> {
    const { deed, type, asked } = facts
    try {
      // Else each photo that is about to become a JPEG would travel twice. Many take minutes, for which nobody waits who has
      // stopped the run.
      await Promise.race([this.#parts.photosAreReady(task.signal), once(task.signal, 'abort')])
      task.signal.throwIfAborted()
      await work(await this.toSyncConfig(type), task)
      if (deed === 'sync') this.#change({ [`${placePrefix[type as Scheduled]}SyncTime`]: now() })
      const words = {
        sync: S.syncSuccess,
        upload: S.backupSuccess,
        download: S.restoreSuccess,
        restore: S.restoreSuccess,
      }[deed]
      return { ...facts, succeeded: true, words, reconfigure: false }
    } catch (error) {
      task.signal.throwIfAborted()
      const isInvalid = isConfigError(error)
      // The drive has taken the diary's leave to come in back.
      if (isInvalid && type === 'aliYunDriver') this.#change({ aliSyncConfig: null })
      if (this.#isShutOut(type)) this.#hasToldOfDrive = true
      // Out of reach by itself is no fault of the settings; who has just typed the address may think otherwise.
      const reconfigure = isInvalid && (asked || reasonOf(error) === 'errorUnexpected')
      return { ...facts, succeeded: false, words: syncErrorText(error, type), reconfigure }
    }
  }

  #change(changes: Partial<SyncPreference>): void {
    void changePreference(this.#parts.settings, changes).catch(() => {})
  }

  /** The drive has ended the diary's leave to come in, or was never asked. */
  #isShutOut(type: SyncType): boolean {
    const { aliSyncConfig, baiDuSyncConfig } = this.preference
    return type === 'aliYunDriver' ? !aliSyncConfig : type === 'baiduDriver' && !baiDuSyncConfig
  }

  /** What keeps a run from beginning, as a line for who has asked for it. */
  #hindrance(type: SyncType, asked: boolean): string | null {
    const preference = this.preference
    if (this.#isShutOut(type)) {
      if (asked && type === 'baiduDriver') return S.invalidBaiduConfig
      // The first run of each start begins and fails, or nobody would learn that the diary lies on this device alone.
      if (!asked && this.#hasToldOfDrive) return ''
    }
    if (type === 'local') return preference.localSyncDir ? null : S.selectLocalFolderFirstToast
    const url = this.#parts.settings.record('web_dav')?.url ?? ''
    if (type === 'webDav' && isOnThisDevice(url)) return null
    const kinds = connections()
    if (kinds.size === 0) return S.checkNetwork
    const costs = kinds.has('mobile') && !kinds.has('wifi')
    return costs && !asked && this.#isForWifiOnly(type) ? '' : null
  }

  #isForWifiOnly(type: SyncType): boolean {
    const { aliYunSyncWifiOnly, baiduSyncWifiOnly, webDAVSyncWifiOnly } = this.preference
    if (type === 'aliYunDriver') return aliYunSyncWifiOnly
    return type === 'baiduDriver' ? baiduSyncWifiOnly : webDAVSyncWifiOnly
  }

  #scheduled(): Scheduled | undefined {
    const { preference } = this
    return scheduled.find((place) => preference[`${placePrefix[place]}Sync`])
  }

  #startTimer(): void {
    clearInterval(this.#timer)
    const place = this.#scheduled()
    if (!place) return
    const tick = () => {
      const {
        [`${placePrefix[place]}SyncTime` as const]: last,
        [`${placePrefix[place]}SyncInterval` as const]: interval,
      } = this.preference
      if (since(last) > interval) this.start('sync', place, false)
    }
    // A little late, so that the interval has passed for certain.
    this.#timer = setInterval(tick, this.preference[`${placePrefix[place]}SyncInterval`] + 50).unref()
  }
}
