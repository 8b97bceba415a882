import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import type { SyncFile } from '#common/records/sync/remote_file.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { aDay, anHour } from '#common/time/durations.ts'
import { readFileSizes } from '#core/files/read_file_sizes.ts'
import { safeFileName } from '#core/files/safe_file_name.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import { isFatalError, SyncError } from '#core/sync/errors/sync_error.ts'
import { syncErrorText } from '#core/sync/errors/sync_error_text.ts'
import { downloadAtomically } from '#core/sync/files/download_atomically.ts'
import { remoteNameOf } from '#core/sync/remote/remote_data_controller.ts'
import { DamagedSnapshot } from '#core/sync/snapshot/merge_snapshot.ts'
import { findAutomaticSnapshots, snapshotsToDelete, snapshotsToMerge } from './snapshots.ts'
import type { SyncRunContext } from './sync_run_context.ts'
import type { SyncTask } from './sync_task_executor.ts'
import { incompleteTransferError, transferFiles } from './transfer_files.ts'

/**
 * The first half of a sync: merges the snapshots of other devices, then downloads the media files that are missing here. If one
 * step fails, the next one still runs, and the first error is thrown at the end. Only a fatal error ends the sync at once.
 * Returns false if some files at the sync location may still be incomplete.
 */
export async function performRestore(run: SyncRunContext): Promise<boolean> {
  const failures: unknown[] = []
  const runStep = async <Result>(
    step: (run: SyncRunContext) => Promise<Result>,
  ): Promise<Result | undefined> => {
    try {
      return await step(run)
    } catch (error) {
      run.signal.throwIfAborted()
      if (isFatalError(error)) throw error
      failures.push(error)
      return undefined
    }
  }
  await runStep(restoreDatabase)
  const isComplete = await runStep(restoreMedia)
  if (failures.length > 0) throw failures[0]
  return isComplete === true
}

/**
 * Whether nothing has changed since the last sync, neither here nor on other devices. Checks only the snapshots and not all
 * media files.
 */
export async function hasNothingToSync({ config, remote, local }: SyncRunContext): Promise<boolean> {
  const files = await remote.getFiles(config.rootDir)
  if (!(await local.hasCurrentSnapshot(files))) return false
  return snapshotsToMerge(findAutomaticSnapshots(files, config), config, local.isKnown).every(local.isKnown)
}

async function restoreDatabase(run: SyncRunContext): Promise<void> {
  const { config, remote, log, local } = run
  log.write(`📥 💾 ${S.logRestoreData}\n`)
  const files = await remote.getFiles(config.rootDir).catch((error) => {
    log.writeRestore(S.logDataNotListed(syncErrorText(error, run.type)))
    throw error
  })
  const snapshots = findAutomaticSnapshots(files, config)
  log.writeRestore(S.logDataFound(snapshots.length))
  if (snapshots.length === 0) return log.writeRestore(`${S.logFirstSync}\n`)
  log.writeRestoreMedia(snapshots.map(({ name }) => name).join('\n'))

  const chosen = snapshotsToMerge(snapshots, config, local.isKnown)
  if (chosen.length === 0) log.writeRestore(`${S.logOnlyOwnData}\n`)
  const failures = new Map<SyncFile, unknown>()
  for (const file of chosen) {
    if (local.isKnown(file)) log.writeRestore(S.logKnown(file.name))
    else {
      await restoreFromDatabaseFile(run, file).catch(async (error) => {
        if (!(await wasDeleted(run, file))) failures.set(file, error)
      })
    }
    run.signal.throwIfAborted()
  }
  await deleteOldSnapshots(run, snapshotsToDelete(snapshots, failures))
  // Whether a snapshot at the sync location is new. Another program, such as a cloud client, may still be copying it.
  const isArriving = (file: SyncFile) => file.createTime > now() - anHour
  const damaged = [...failures].filter(([, failure]) => failure instanceof DamagedSnapshot)
  for (const [file] of damaged) if (!isArriving(file)) local.markDamaged(file)
  const [first] = failures
  if (!first) return
  const [file, failure] = first
  if (!(failure instanceof DamagedSnapshot && isArriving(file))) throw failure
  throw new SyncError('unknown', 'The snapshot is incomplete', {
    cause: failure,
    userMessage: S.syncSnapshotIsIncomplete,
  })
}

/**
 * Whether another device has deleted the snapshot from the sync location meanwhile. Nothing is lost then: devices only delete
 * snapshots that are outdated or damaged.
 */
async function wasDeleted({ config, remote }: SyncRunContext, { name }: SyncFile): Promise<boolean> {
  const files = await remote.controller.getFiles(config.rootDir).catch(() => undefined)
  return files !== undefined && !files.some((file) => file.name.normalize() === name)
}

/** Merges a snapshot that the user has chosen, then downloads missing media files. */
export async function restoreSnapshot(run: SyncRunContext, file: SyncFile): Promise<void> {
  await restoreFromDatabaseFile(run, file)
  await restoreMedia(run)
}

/** Downloads a snapshot and merges it into the database. */
export async function restoreFromDatabaseFile(run: SyncRunContext, file: SyncFile): Promise<void> {
  const { log, local, remote } = run
  log.writeRestore(S.logDownloading(file.name))
  const path = join(await local.getLocalSyncCacheDir(), safeFileName(file.name))
  try {
    await downloadAtomically(run, file, path)
    log.writeRestore(S.logMerging(file.name))
    await local.processDatabaseFile(path, file.name, log, remote.controller.password)
    log.writeRestore(`✅${S.logMerged}\n`)
  } catch (error) {
    log.writeRestore(`❌${S.logFailed(syncErrorText(error, run.type))}`)
    throw error
  } finally {
    await rm(path, { force: true })
  }
}

/** Deletes outdated snapshots at the sync location. Errors are only logged, because the sync works without this. */
async function deleteOldSnapshots({ remote, log }: SyncRunContext, old: readonly SyncFile[]): Promise<void> {
  if (old.length === 0) return
  log.writeRestoreMedia(S.logOldCopies(old.length))
  for (const file of old) {
    log.writeRestoreMedia(S.logDeletingCopy(file.name))
    await remote.controller.deleteFile(file).catch((error) => {
      log.writeRestoreMedia(`❌${S.logCopyNotDeleted(error.message)}`)
    })
  }
}

/**
 * Handles media files that have another size at the sync location than here. Such a file is either incomplete there, and is
 * uploaded again, or it is a different picture with the same name. Then the picture here is renamed. Must run before a backup,
 * which compares media files only by name.
 */
export const resolveDifferentMedia = (run: SyncRunContext) => restoreMedia(run, { onlyExisting: true })

/**
 * Downloads missing media files, or with `onlyExisting` only those that exist here with another size. Returns false if a file at
 * the sync location is new and smaller than expected, so that it may still be incomplete.
 */
async function restoreMedia(run: SyncRunContext, { onlyExisting = false } = {}): Promise<boolean> {
  const { config, remote, log, local } = run
  const nothingToDo = (why: string) => {
    log.writeRestore(`${why}\n`)
    return true
  }
  log.write(`📥 🎬 ${S.logRestoreMedia}\n`)
  const files = await remote.getFiles(config.mediaDir).catch((error) => {
    log.writeRestore(S.logMediaNotListed(syncErrorText(error, run.type)))
    throw error
  })
  if (files.length === 0) return nothingToDo(S.logNoRemoteMedia)
  log.writeRestore(S.logRemoteMedia(files.length))
  const { count, files: stored } = await local.getLocalMedias()
  if (count === 0) return nothingToDo(S.logNoMediaWanted)
  log.writeRestore(S.logMediaToCheck(count))

  const remoteFiles = new Map<string, SyncFile>()
  await forEachYielding(files, (file) => remoteFiles.set(file.name, file))
  const available = new Map<string, SyncFile>()
  let isComplete = true
  await forEachYielding(stored, ([target, { size }]) => {
    const file = remoteFiles.get(remoteNameOf(target))
    if (file) available.set(target, file)
    // If a new file at the sync location is too small, another program may still be copying it there, so the next sync must
    // check again. A file that is older than a day won't grow any more.
    if (file && file.size < size && file.createTime > now() - aDay) isComplete = false
  })
  const sizes = await readFileSizes(available.keys())
  const missing: [target: string, file: SyncFile][] = []
  await forEachYielding(available, ([target, file]) => {
    const own = sizes.get(target)
    if (own ? file.size >= 0 && file.size !== own : !onlyExisting) missing.push([target, file])
  })
  log.writeRestore(S.logMediaMissing(missing.length, available.size - missing.length))
  if (missing.length === 0) {
    log.writeRestore(`${S.logNoMediaMissing}\n`)
    return isComplete
  }

  const tasks = missing.map(([target, file]): SyncTask => {
    return { label: S.logDownload(file.name), perform: () => fetchMedia(run, file, target) }
  })
  const result = await transferFiles(run, tasks, S.logDownloadProgress, log.writeRestoreMedia)
  const { successCount, failedCount } = result
  log.writeRestore(`${S.logDownloadEnd(successCount, failedCount)}\n`)
  if (failedCount > 0) {
    throw incompleteTransferError(`${failedCount} files were not downloaded`, result)
  }
  return isComplete
}

/**
 * Downloads one photo or other media file that the user has found missing or damaged. `target` is its path on this device.
 */
export async function downloadFile(run: SyncRunContext, target: string): Promise<void> {
  const { config, remote, log } = run
  const files = await remote.getFiles(config.mediaDir)
  const file = files.find(({ name }) => name === remoteNameOf(target))
  if (!file)
    throw new SyncError('network', 'The sync location doesn’t have this file', {
      userMessage: S.syncFileIsNotThere,
    })
  log.writeRestore(S.logDownloading(file.name))
  const { files: stored } = await run.local.getLocalMedias()
  // If the size of a photo is unknown, nothing tells a damaged file from a different picture with the same name.
  await fetchMedia(run, file, target, { isDamaged: !stored.get(target)?.size })
}

export async function fetchMedia(
  run: SyncRunContext,
  file: SyncFile,
  target: string,
  { isDamaged = false } = {},
): Promise<void> {
  await run.local.assertAllowed(target)
  const onConflict = isDamaged ? undefined : run.local.resolveNameConflict
  await run.local.downloadIfSpace(file.size, () => downloadAtomically(run, file, target, onConflict))
  run.local.reportDownloaded(target)
}
