/*
 * Merges the other device's database file first, because the media records read afterwards decide
 * which files are looked for. `pullMedias` then compares each recorded path with the remote
 * listing and the size on disk, and sorts it into wanted, skipped or not found. Wanted files
 * become tasks for `transferFiles`. A failed merge or listing ends the pull at once, while failed
 * downloads are counted and reported together at the end.
 */
import { basename } from 'node:path'
import { formatRoundedSize } from '#common/files/format_rounded_size.ts'
import { SyncFile } from '#common/records/sync/remote_file.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { readFileSizes } from '#core/files/read_file_sizes.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import { syncErrorText } from '#core/sync/errors/sync_error_text.ts'
import { remoteNameOf } from '#core/sync/remote/remote_data_controller.ts'
import { fetchMedia, restoreFromDatabaseFile } from './download_changes.ts'
import type { SyncRunContext } from './sync_run_context.ts'
import { percentOf, type SyncTask } from './sync_task_executor.ts'
import { incompleteTransferError, transferFiles } from './transfer_files.ts'

/**
 * Merges the entries of a paired device in the same network into this diary, then downloads the media files that are missing
 * here.
 */
export async function pullFromPairedDevice(run: SyncRunContext): Promise<void> {
  const { config, remote, log } = run
  log.write(`📥 ${S.logPull}\n`)
  try {
    await restoreFromDatabaseFile(run, SyncFile.localSendDatabaseFile)
    // Reached only after a successful merge, since a failure above jumps to the catch block.
    run.local.noteDirectMerge()
  } catch (error) {
    log.writeRestore(`❌${S.logPullFailed}`)
    throw error
  }
  const files = await remote.getFiles(config.mediaDir).catch((error) => {
    log.writeRestore(S.logMediaNotListed(syncErrorText(error, run.type)))
    throw error
  })
  log.write(`📥 🎬 ${S.logPullMedia}\n`)
  if (files.length === 0) return log.writeRestore(S.logNoRemoteMedia)
  log.writeRestore(S.logPullFound(files.length))
  await pullMedias(run, files)
}

async function pullMedias(run: SyncRunContext, files: readonly SyncFile[]): Promise<void> {
  const { log, local } = run
  const { count, files: stored } = await local.getLocalMedias()
  if (count === 0) return log.writeRestore(S.logPullNothing)
  log.writeRestore(S.logMediaHere(count))
  log.writeRestore(S.logPullChecks)

  const remoteFiles = new Map<string, SyncFile>()
  await forEachYielding(files, (file) => remoteFiles.set(file.name, file))
  // `keys()` gives an iterator that can be walked only once, so the loop below asks for a new one.
  const sizes = await readFileSizes(stored.keys())
  const wanted: [target: string, file: SyncFile][] = []
  let [skipped, notFound] = [0, 0]
  await forEachYielding(stored.keys(), (target) => {
    const [file, own] = [remoteFiles.get(remoteNameOf(target)), sizes.get(target)]
    const logFile = (what: string) =>
      log.writeRestoreMedia(S.logPullFile(skipped + notFound + 1, count, what))
    // `own` is undefined if no size was read, and 0 for an empty file, which is fetched whatever
    // the remote size. With 500 bytes here and 800 there, the file is logged and wanted; with 800
    // on both sides, it reaches the last branch.
    if (file && (!own || own !== file.size)) {
      if (own !== undefined) logFile(S.logPullOtherSize)
      wanted.push([target, file])
    } else if (own === undefined) {
      logFile(S.logPullMissingOnBoth(basename(target)))
      notFound++
    } else {
      // Also reached if the other device lacks the file but a size was read here.
      logFile(S.logPullHere)
      skipped++
    }
  })

  const start = now()
  const seconds = () => Math.trunc((now() - start) / 1000)
  log.writeRestoreMedia(S.logPullMissing(wanted.length))
  const errors = new Map<string, string>()
  const tasks = wanted.map(([target, file]): SyncTask => {
    const perform = async () => {
      log.writeRestoreMedia(`🚀 ${S.logPullFileStarted(file.name, formatRoundedSize(file.size))}`)
      try {
        await fetchMedia(run, file, target)
        // If an earlier attempt has failed, its entry goes, so the closing list names only files
        // whose latest attempt failed.
        errors.delete(file.name)
      } catch (error) {
        errors.set(file.name, syncErrorText(error, run.type))
        throw error
      }
    }
    return { label: S.logDownload(file.name), perform }
  })
  const result = await transferFiles(run, tasks, `📦 ${S.logPullProgress}`, log.writeRestoreMedia)
  const { successCount: done, failedCount: failed } = result
  if (tasks.length > 0) {
    log.writeRestoreMedia(`🎉 ${S.logPullDone(seconds(), done, failed, percentOf(done, tasks.length))}`)
  }
  log.writeRestoreMedia(S.logPullTime(seconds()))
  for (const [name, why] of errors) log.writeRestoreMedia(S.logPullFileFailed(name, why))
  log.writeRestore(`${failed === 0 ? '✅' : '❌'} ${S.logPullEnd(count, done, failed, skipped, notFound)}\n`)
  // Thrown after the summary, so that the log is complete for a failed pull too. Files found on
  // neither side don't make the pull fail.
  if (failed > 0) throw incompleteTransferError(`${failed} files were not downloaded`, result)
}
