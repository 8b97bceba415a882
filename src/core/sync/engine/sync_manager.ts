import type { JobProgress } from '#common/jobs/job.ts'
import type { SyncConfig, SyncRemoteType } from '#common/records/sync/sync_config.ts'
import type { SyncFile } from '#common/records/sync/sync_file.ts'
import type { SyncType } from '#common/records/sync/sync_type.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { aDay, durationText } from '#common/time/durations.ts'
import type { Millis } from '#common/time/millis.ts'
import { wallTime } from '#common/time/wall_clock.ts'
import { isFatalError, SyncError } from '#core/sync/errors/sync_error.ts'
import { syncErrorText } from '#core/sync/errors/sync_error_text.ts'
import type { DiarySyncLocalDataController } from '#core/sync/local/diary_sync_local_data_controller.ts'
import { logFileOf, remoteLabel, removeOldLogFiles } from '#core/sync/log/run_log_files.ts'
import type { SyncLog } from '#core/sync/log/sync_log.ts'
import {
  CachedRemoteDataController,
  type ISyncRemoteDataController,
} from '#core/sync/remote/remote_data_controller.ts'
import { performBackup } from './backup.ts'
import { pullFromPeer } from './pull_from_peer.ts'
import { downloadFile, isUnchanged, performRestore, restoreSnapshot } from './restore.ts'
import { runName } from './run_name.ts'
import { snapshotsAmong } from './snapshots.ts'
import type { SyncRun } from './sync_run.ts'

/** The settings call the places otherwise than a run does. */
const typeOf: Readonly<Record<SyncRemoteType, SyncType>> = {
  local: 'local',
  localNetwork: 'localSend',
  aDrive: 'aliYunDriver',
  webDav: 'webDav',
  iCloud: 'iCloud',
  baidu: 'baiduDriver',
}

/** Somebody may take away a photo from the place by hand: once a day everything is looked at. */
const freshFor = aDay

interface Options {
  readonly signal: AbortSignal
  readonly isAutomatic?: boolean
  readonly tell?: (progress: JobProgress) => void
}

interface Way {
  /** What is short is refused while something runs; what is long waits for what is short. */
  readonly isShort?: boolean
  readonly isTest?: boolean
}

/** All that can be done with a place, one thing at a time, each with a log of its own. */
export class SyncManager {
  readonly #remotes: Readonly<Partial<Record<SyncRemoteType, ISyncRemoteDataController>>>
  readonly #local: DiarySyncLocalDataController
  readonly #log: SyncLog
  #underWay: Promise<unknown> | undefined
  /** The last run has left nothing to do, so that until then only changes can. */
  #freshUntil = 0

  constructor(
    remotes: Readonly<Partial<Record<SyncRemoteType, ISyncRemoteDataController>>>,
    local: DiarySyncLocalDataController,
    log: SyncLog,
  ) {
    this.#remotes = remotes
    this.#local = local
    this.#log = log
  }

  /** Takes over what others have written, then hands on what is here. The second also when the first went wrong. */
  performSync = (config: SyncConfig, options: Options) =>
    this.#operate(config, options, {}, async (run) => {
      const isFresh = performance.now() < this.#freshUntil
      if (run.isAutomatic && isFresh && (await isUnchanged(run))) return run.log.write(S.logNothingChanged)
      this.#freshUntil = 0
      let failure: unknown
      let isWhole = false
      try {
        isWhole = await performRestore(run)
      } catch (error) {
        run.signal.throwIfAborted()
        if (isFatalError(error)) throw error
        failure = error
      }
      const hasAll = await performBackup(run)
      if (failure) throw failure
      if (hasAll && isWhole) this.#freshUntil = performance.now() + freshFor
    })

  performRestore = (config: SyncConfig, options: Options) =>
    this.#operate(config, options, {}, async (run) => void (await performRestore(run)))

  performBackup = (config: SyncConfig, options: Options) =>
    this.#operate(config, options, {}, async (run) => void (await performBackup(run)))

  restoreDbFile = (file: SyncFile, config: SyncConfig, options: Options) =>
    this.#operate(config, options, {}, (run) => restoreSnapshot(run, file))

  /** Fetches one file of the diary again. */
  performDownloadFile = (path: string, config: SyncConfig, options: Options) =>
    this.#operate(config, options, { isShort: true }, (run) => downloadFile(run, path))

  /** The snapshots of all devices, the newest first. */
  listDbFiles = (config: SyncConfig, options: Options) =>
    this.#operate(config, options, { isShort: true }, async ({ place }) =>
      snapshotsAmong(await place.getFiles(config.rootDir), config),
    )

  /** Takes over the diary of the device that is paired with this one. */
  startLocalNetworkSync = (config: SyncConfig, options: Options) =>
    this.#operate(config, options, {}, pullFromPeer)

  /** Another device takes over this diary, until `end` tells whether all went well. Nothing else runs meanwhile. */
  serve = (config: SyncConfig, end: Promise<boolean>) =>
    this.#inTurn(false, () => this.#logged(config, new AbortController().signal, () => end))

  initTest = (config: SyncConfig, options: Options) =>
    this.#operate(config, options, { isShort: true, isTest: true }, async () => {})

  #operate<Result>(
    config: SyncConfig,
    { signal, isAutomatic = false, tell = () => {} }: Options,
    { isShort = false, isTest = false }: Way,
    work: (run: SyncRun) => Promise<Result>,
  ): Promise<Result> {
    const [local, log] = [this.#local, this.#log]
    const perform = async (start: Millis) => {
      const remote = this.#remotes[config.runtimeType]
      if (!remote) throw new SyncError('fatal', 'This place is not supported')
      await remote.init(config, { signal, isTest })
      const place = new CachedRemoteDataController(remote)
      const type = typeOf[config.runtimeType]
      return work({ config, type, start, local, place, log, signal, isAutomatic, tell })
    }
    return this.#inTurn(isShort, () => this.#logged(config, signal, perform))
  }

  async #inTurn<Result>(isShort: boolean, work: () => Promise<Result>): Promise<Result> {
    while (this.#underWay) {
      if (isShort) throw SyncError.syncing()
      await this.#underWay.catch(() => {})
    }
    const result = work()
    this.#underWay = result
    try {
      return await result
    } finally {
      this.#underWay = undefined
    }
  }

  async #logged<Result>(
    config: SyncConfig,
    signal: AbortSignal,
    work: (start: Millis) => Promise<Result>,
  ): Promise<Result> {
    const [local, log, start] = [this.#local, this.#log, now()]
    const version = local.getAppVersion()
    const logDir = await local.getLogDir()
    log.open(await logFileOf(logDir, config.runtimeType, runName(config, version, start)))
    const type = typeOf[config.runtimeType]
    let end = S.logSyncCompleted
    try {
      log.write(`☁️ ${S.logSyncStarted(wallTime(start))}`)
      log.write(S.logSyncPlace(remoteLabel(config.runtimeType)))
      log.write(`AppVersion(${version})\n${S.logThisDevice(config.deviceName)}\n`)
      const result = await work(start)
      // A device that took the diary over has left half-way, or still lacks something.
      if (result === false) end = S.logSyncFailed
      return result
    } catch (error) {
      // A check ends by itself when its time is over. That is no wish of the person.
      const isStopped = signal.aborted && signal.reason.name !== 'TimeoutError'
      end = isStopped ? S.logSyncStopped : S.logSyncFailed
      if (!isStopped) {
        log.write(`❌ ${syncErrorText(error, type)}`)
        log.writeError(detailsOf(error))
      }
      throw error
    } finally {
      log.write(`\n☁️ ${end(wallTime(now()))}\n⏳ ${S.logDuration(durationText(now() - start))}`)
      await log.close()
      void removeOldLogFiles(logDir).catch(() => {})
    }
  }
}

/** With all that it came from, for those who help. */
function detailsOf(error: unknown): string {
  if (!(error instanceof Error)) return String(error)
  return error.cause ? `${error.stack}\nfrom ${detailsOf(error.cause)}` : String(error.stack)
}
