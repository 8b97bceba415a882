import type { SyncFile } from '#common/records/sync/remote_file.ts'
import type { SyncConfig, SyncRemoteType } from '#common/records/sync/sync_run_config.ts'
import type { SyncType } from '#common/records/sync/sync_service_titles.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { aDay, formatPreciseDuration } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import { formatLocalTimestamp } from '#common/time/wall_clock.ts'
import type { JobContext } from '#core/jobs/jobs.ts'
import { isFatalError, SyncError } from '#core/sync/errors/sync_error.ts'
import { syncErrorText } from '#core/sync/errors/sync_error_text.ts'
import { logFileOf, removeOldLogFiles, syncLocationLabel } from '#core/sync/log/run_log_files.ts'
import type { SyncLog } from '#core/sync/log/sync_log.ts'
import {
  CachedRemoteDataController,
  type ISyncRemoteDataController,
} from '#core/sync/remote/remote_data_controller.ts'
import type { DiarySyncLocalDataController } from '#core/sync/this_device_data.ts'
import {
  downloadFile,
  hasNothingToSync,
  performRestore,
  resolveDifferentMedia,
  restoreSnapshot,
} from './download_changes.ts'
import { pullFromPairedDevice } from './pull_from_paired_device.ts'
import { runName } from './run_name.ts'
import { findAutomaticSnapshots, findSnapshots } from './snapshots.ts'
import type { SyncRunContext } from './sync_run_context.ts'
import { performBackup } from './upload_changes.ts'

/** Maps the types of sync location to the names that the settings use. */
const syncTypes: Readonly<Record<SyncRemoteType, SyncType>> = {
  local: 'local',
  localNetwork: 'localSend',
  aDrive: 'aliYunDriver',
  webDav: 'webDav',
  iCloud: 'iCloud',
  baidu: 'baiduDriver',
}

/**
 * Time in ms after which an automatic sync checks all media files again. Somebody may have deleted one at the sync location.
 */
const fullCheckInterval = aDay

/** Returns a text that identifies a sync location, even after its access tokens were renewed. */
const locationKey = (config: SyncConfig) =>
  [
    config.runtimeType,
    config.rootDir,
    ...(config.runtimeType === 'webDav' ? [config.url, config.user] : []),
  ].join('\n')

interface Options extends Pick<JobContext, 'signal'>, Partial<Pick<JobContext, 'reportProgress'>> {
  readonly isAutomatic?: boolean
}

interface OperationKind {
  /**
   * Whether this is a short operation, such as a single download. It fails if another operation is running, while a long one
   * waits for its turn.
   */
  readonly isShort?: boolean
  readonly isTest?: boolean
}

/**
 * Runs all operations with sync locations, such as syncs and single downloads, one at a time. Each operation has its own log
 * file.
 */
export class SyncManager {
  readonly #remotes: Readonly<Partial<Record<SyncRemoteType, ISyncRemoteDataController>>>
  readonly #local: DiarySyncLocalDataController
  readonly #log: SyncLog
  #running: Promise<unknown> | undefined
  /**
   * For each sync location, the time (`performance.now()`) at which all its media files must be checked again. Before this
   * time, an automatic sync only checks for new snapshots there, because the last sync has transferred everything.
   */
  readonly #fullCheckTimes = new Map<string, number>()

  constructor(
    remotes: Readonly<Partial<Record<SyncRemoteType, ISyncRemoteDataController>>>,
    local: DiarySyncLocalDataController,
    log: SyncLog,
  ) {
    this.#remotes = remotes
    this.#local = local
    this.#log = log
  }

  /** Syncs with a sync location: merges the changes of other devices, then uploads those of this device. */
  performSync = (config: SyncConfig, options: Options) =>
    this.#runOperation(config, options, {}, async (run) => {
      const location = locationKey(config)
      const isUpToDate = performance.now() < (this.#fullCheckTimes.get(location) ?? 0)
      if (run.isAutomatic && isUpToDate && (await hasNothingToSync(run)))
        return run.log.write(S.logNothingChanged)
      this.#fullCheckTimes.delete(location)
      const isComplete = await backUpAfter(performRestore, run)
      if (isComplete) this.#fullCheckTimes.set(location, performance.now() + fullCheckInterval)
    })

  /**
   * Merges the changes of other devices. Returns the number of snapshots at the sync location. If there are none, nothing was
   * restored.
   */
  performRestore = (config: SyncConfig, options: Options) =>
    this.#runOperation(config, options, {}, async (run): Promise<number> => {
      const files = await run.remote.getFiles(config.rootDir).catch(() => [])
      await performRestore(run)
      return findAutomaticSnapshots(files, config).length
    })

  performBackup = (config: SyncConfig, options: Options) =>
    this.#runOperation(
      config,
      options,
      {},
      async (run) => void (await backUpAfter(resolveDifferentMedia, run)),
    )

  restoreDbFile = (file: SyncFile, config: SyncConfig, options: Options) =>
    this.#runOperation(config, options, {}, (run) => restoreSnapshot(run, file))

  /** Downloads one media file again from the sync location. */
  performDownloadFile = (path: string, config: SyncConfig, options: Options) =>
    this.#runOperation(config, options, { isShort: true }, (run) => downloadFile(run, path))

  /** Returns the snapshots of all devices at the sync location, newest first. */
  listDbFiles = (config: SyncConfig, options: Options) =>
    this.#runOperation(config, options, { isShort: true }, async ({ remote }) =>
      findSnapshots(await remote.getFiles(config.rootDir), config),
    )

  /** Merges the diary of the paired device into this one. */
  startLocalNetworkSync = (config: SyncConfig, options: Options) =>
    this.#runOperation(config, options, {}, pullFromPairedDevice)

  /**
   * Writes the log while another device downloads this diary, and keeps other sync operations waiting. `end` resolves to
   * whether the download succeeded.
   */
  serve = (config: SyncConfig, end: Promise<boolean>) =>
    this.#runExclusively(false, () => this.#runWithLog(config, new AbortController().signal, () => end))

  initTest = (config: SyncConfig, options: Options) =>
    this.#runOperation(config, options, { isShort: true, isTest: true }, async () => {})

  #runOperation<Result>(
    config: SyncConfig,
    { signal, isAutomatic = false, reportProgress = () => {} }: Options,
    { isShort = false, isTest = false }: OperationKind,
    work: (run: SyncRunContext) => Promise<Result>,
  ): Promise<Result> {
    const [local, log] = [this.#local, this.#log]
    const perform = async (start: Instant) => {
      const controller = this.#remotes[config.runtimeType]
      if (!controller) throw new SyncError('fatal', 'This type of sync location is not supported')
      await controller.init(config, { signal, isTest })
      const remote = new CachedRemoteDataController(controller)
      const type = syncTypes[config.runtimeType]
      return work({ config, type, start, local, remote, log, signal, isAutomatic, reportProgress })
    }
    return this.#runExclusively(isShort, () => this.#runWithLog(config, signal, perform))
  }

  async #runExclusively<Result>(isShort: boolean, work: () => Promise<Result>): Promise<Result> {
    while (this.#running) {
      if (isShort) throw SyncError.syncing()
      await this.#running.catch(() => {})
    }
    const result = work()
    this.#running = result
    try {
      return await result
    } finally {
      this.#running = undefined
    }
  }

  async #runWithLog<Result>(
    config: SyncConfig,
    signal: AbortSignal,
    work: (start: Instant) => Promise<Result>,
  ): Promise<Result> {
    const [local, log, start] = [this.#local, this.#log, now()]
    const version = local.getAppVersion()
    const logDir = await local.getLogDir()
    log.open(await logFileOf(logDir, config.runtimeType, runName(config, version, start)))
    const type = syncTypes[config.runtimeType]
    let end = S.logSyncCompleted
    try {
      log.write(`☁️ ${S.logSyncStarted(formatLocalTimestamp(start))}`)
      log.write(S.logSyncPlace(syncLocationLabel(config.runtimeType)))
      log.write(`AppVersion(${version})\n${S.logThisDevice(config.deviceName)}\n`)
      const result = await work(start)
      // Only `serve` returns false. It means that the other device has left too early, or still lacks something.
      if (result === false) end = S.logSyncFailed
      return result
    } catch (error) {
      // A timeout aborts the signal too, but then it wasn't the user who stopped the sync.
      const isStopped = signal.aborted && signal.reason.name !== 'TimeoutError'
      end = isStopped ? S.logSyncStopped : S.logSyncFailed
      if (!isStopped) {
        log.write(`❌ ${syncErrorText(error, type)}`)
        log.writeError(stackWithCauses(error))
      }
      throw error
    } finally {
      log.write(
        `\n☁️ ${end(formatLocalTimestamp(now()))}\n⏳ ${S.logDuration(formatPreciseDuration(now() - start))}`,
      )
      await log.close()
      void removeOldLogFiles(logDir).catch(() => {})
    }
  }
}

/**
 * Performs `step`, then uploads everything that the sync location lacks, even if `step` has failed. Only a fatal error ends the
 * sync at once. Returns whether nothing is missing or incomplete now.
 */
async function backUpAfter(
  step: (run: SyncRunContext) => Promise<boolean>,
  run: SyncRunContext,
): Promise<boolean> {
  let failure: unknown
  let isComplete = false
  try {
    isComplete = await step(run)
  } catch (error) {
    run.signal.throwIfAborted()
    if (isFatalError(error)) throw error
    failure = error
  }
  const hasAll = await performBackup(run)
  if (failure) throw failure
  return hasAll && isComplete
}

function stackWithCauses(error: unknown): string {
  if (!(error instanceof Error)) return String(error)
  return error.cause ? `${error.stack}\nfrom ${stackWithCauses(error.cause)}` : String(error.stack)
}
