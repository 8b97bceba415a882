/*
 * Builds the sync API from services that are looked up in the locator at the moment of each call.
 * Starting a sync and restoring a database file go through the scheduler, which runs them as jobs
 * and returns without waiting for them. Checking a configuration, listing files and repairing a
 * picture call the manager directly, and their errors come back as an answer with a message.
 */
import type { SyncFile } from '#common/records/sync/remote_file.ts'
import type { SyncType } from '#common/records/sync/sync_service_titles.ts'
import { S } from '#common/texts/s.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { DriveAuthorization } from './authorization/drive_authorization.ts'
import { isSyncSetupReminderDue } from './control/is_sync_setup_reminder_due.ts'
import { SyncScheduler } from './control/sync_scheduler.ts'
import { SyncManager } from './engine/sync_manager.ts'
import { syncErrorText } from './errors/sync_error_text.ts'
import { getSyncHistoryLogFiles } from './log/run_log_files.ts'
import { SyncLog } from './log/sync_log.ts'
import type { SyncAnswer, SyncApi } from './sync_api.ts'
import { DiarySyncLocalDataController } from './this_device_data.ts'

/**
 * In milliseconds: a server that doesn't respond fails the check after 20 seconds.
 */
const checkTimeout = 20_000

export function createSyncApi(locator: ServiceLocator): SyncApi {
  const control = () => locator.get(SyncScheduler)
  const manager = () => locator.get(SyncManager)
  const local = () => locator.get(DiarySyncLocalDataController)

  return {
    start: (action, type) => control().start(action, type),
    syncIfDue: () => control().syncIfDue(),

    authorize: (drive) => locator.get(DriveAuthorization).start(drive),

    async checkConfig(type) {
      const { succeeded, message } = await runAndAnswer(type, S.configLooksGood, async () => {
        const config = await control().toSyncConfig(type)
        await manager().initTest(config, { signal: AbortSignal.timeout(checkTimeout) })
      })
      return { succeeded, message: succeeded ? message : S.configOrNetworkIssue(`\n${message}`) }
    },

    async listDbFiles(type) {
      // Stays empty if the listing fails, so the answer has a list in either case.
      let files: readonly SyncFile[] = []
      const answer = await runAndAnswer(type, '', async () => {
        files = await manager().listDbFiles(await control().toSyncConfig(type), { signal: neverAborted })
      })
      return { ...answer, files }
    },

    // The `true` marks a start by the user, so a setting that allows sync only over Wi-Fi doesn't
    // block this on mobile data.
    restoreDbFile: (type, file) => control().start('restore', type, true, file),

    async repairMedia(path, thumbnailPath) {
      const type = control().getPictureSource()
      if (!type) return { succeeded: false, message: S.enableCurrentSyncMethodFirst }
      const { succeeded, message } = await runAndAnswer(type, S.repairSuccessReopenImagePage, async () => {
        const config = await control().toSyncConfig(type)
        // One file after the other: if the picture fails, the thumbnail isn't tried. A missing
        // thumbnail path is passed over.
        for (const stored of [path, thumbnailPath]) {
          const file = stored && local().mediaFile(stored)
          if (file) await manager().performDownloadFile(file, config, { signal: neverAborted })
        }
      })
      return { succeeded, message: succeeded ? message : S.repairFailedMessage(`\n${message}`) }
    },

    log: () => locator.get(SyncLog).shortLog,
    history: async () => getSyncHistoryLogFiles(await local().getLogDir()),
    isReminderDue: () => isSyncSetupReminderDue(locator, control().preference),
  }
}

/**
 * Read only when a method above is called, and by then the module has been evaluated, so it may
 * stand below them.
 */
const neverAborted = new AbortController().signal

/**
 * The configuration must be built inside `work`, because only errors thrown there become an answer
 * instead of a rejection.
 */
async function runAndAnswer(type: SyncType, message: string, work: () => Promise<void>): Promise<SyncAnswer> {
  try {
    await work()
    return { succeeded: true, message }
  } catch (error) {
    return { succeeded: false, message: syncErrorText(error, type) }
  }
}
