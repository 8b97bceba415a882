import { rm } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { S } from '#common/texts/s.ts'
import { readFileSizes } from '#core/files/read_file_sizes.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import { syncErrorText } from '#core/sync/errors/sync_error_text.ts'
import { remoteNameOf } from '#core/sync/remote/remote_data_controller.ts'
import { snapshotName } from './run_name.ts'
import type { SyncRunContext } from './sync_run_context.ts'
import type { SyncTask } from './sync_task_executor.ts'
import { incompleteTransferError, transferFiles } from './transfer_files.ts'

/**
 * The second half of a sync: uploads a snapshot of the database, then the media files that the sync location doesn't have.
 * Returns whether the sync location has all media files now. Some may be missing on this device too.
 */
export async function performBackup(run: SyncRunContext): Promise<boolean> {
  run.log.write(`📤 ${S.logBackup}\n`)
  await backupDatabase(run)
  return backupMedia(run)
}

async function backupDatabase(run: SyncRunContext): Promise<void> {
  const { config, start, remote, log, local, isAutomatic } = run
  log.write(`📤 💾 ${S.logBackupData}`)
  if (isAutomatic && (await local.hasCurrentSnapshot(await remote.getFiles(config.rootDir)))) {
    return log.writeBackup(`${S.logDataUnchanged}\n`)
  }
  const name = snapshotName(config, local.getAppVersion(), start)
  const path = join(await local.getLocalSyncCacheDir(), name)
  try {
    const state = await local.packDatabase(path)
    await remote.controller.uploadFile(path, config.rootDir)
    await local.markUploaded(name, state)
    log.writeBackup(`✅ ${S.logUploaded(name)}\n`)
  } catch (error) {
    log.writeBackup(`❌ ${S.logDataNotUploaded(syncErrorText(error, run.type))}`)
    throw SyncError.of(error, 'The snapshot was not uploaded')
  } finally {
    await rm(path, { force: true })
  }
}

/**
 * Uploads media files whose names are missing at the sync location. If it has a different picture with the same name,
 * `restoreMedia` has renamed the picture of this device, which is then uploaded too.
 */
async function backupMedia(run: SyncRunContext): Promise<boolean> {
  const { config, remote, log, local } = run
  log.write(`📤 🎬 ${S.logBackupMedia}\n`)
  const files = await remote.getFiles(config.mediaDir).catch((error) => {
    log.writeBackup(S.logMediaNotListed(syncErrorText(error, run.type)))
    throw error
  })
  const remoteNames = new Set<string>()
  await forEachYielding(files, ({ name }) => remoteNames.add(name))
  log.writeBackup(S.logMediaThere(remoteNames.size))
  const { count, files: stored } = await local.getLocalMedias()
  log.writeBackup(S.logMediaHere(count))
  if (count === 0) {
    log.writeBackup(`${S.logNoMediaHere}\n`)
    return true
  }

  const missing = new Map<string, string>()
  await forEachYielding(stored, ([file, { path }]) => {
    if (!remoteNames.has(remoteNameOf(file))) missing.set(file, path)
  })
  if (missing.size === 0) {
    log.writeBackup(`${S.logAllMediaThere(count)}\n`)
    return true
  }
  log.writeBackup(S.logNewMedia(missing.size, count - missing.size))
  const sizesOnDisk = await readFileSizes(missing.keys())
  const tasks: SyncTask[] = []
  await forEachYielding(missing, ([file, path]) => {
    if (!sizesOnDisk.has(file)) return log.writeBackup(S.logFileMissing(path))
    const perform = async () => {
      await local.assertAllowed(file)
      await remote.controller.uploadFile(file, config.mediaDir)
    }
    tasks.push({ label: S.logUpload(basename(file)), perform })
  })
  const result = await transferFiles(run, tasks, S.logUploadProgress, log.writeBackupMedia)
  const { successCount, failedCount } = result
  log.writeBackup(`${S.logUploadEnd(successCount, failedCount)}\n`)
  if (failedCount > 0) throw incompleteTransferError(`${failedCount} files were not uploaded`, result)
  return tasks.length === missing.size
}
