/*
 * Merges the peer's database file, then lists its media and lets `pullMedias` find out what is
 * lacking here. Each local record is matched by its remote name and compared by size, and the
 * wanted files go to `transfer` as tasks around `fetchMedia`. The records must be read after the
 * merge, so that media of newly merged entries are looked for too. An empty listing or a count of
 * zero ends the pull without an error.
 */
import { basename } from 'node:path'
import { formatBytes } from '#common/files/format_bytes.ts'
import { SyncFile } from '#common/records/sync/sync_file.ts'
import { S } from '#common/texts/s.ts'
import { inPieces } from '#core/jobs/in_pieces.ts'
import { syncErrorWords } from '#core/sync/errors/sync_error_words.ts'
import { sizesOf } from '#core/sync/files/sizes_of.ts'
import { nameAtPlace } from '#core/sync/remote/remote_data_controller.ts'
import { fetchMedia, restoreFromDatabaseFile } from './restore.ts'
import { filesLeft, type SyncRun, transfer } from './sync_run.ts'
import type { SyncTask } from './sync_task_executor.ts'

/** Takes over the diary of another device in the same room: its entries, then the media that are missing here. */
export async function pullFromPeer(run: SyncRun): Promise<void> {
  const { config, place, log } = run
  log.write(`📥 💾 ${S.logRestoreData}\n`)
  try {
    await restoreFromDatabaseFile(run, SyncFile.localSendDatabaseFile)
  } catch (error) {
    // `restoreFromDatabaseFile` has already logged the raw message and removed its downloaded
    // copy. The rethrow keeps the media step from starting.
    log.writeRestore(`❌${S.logFailed(syncErrorWords(error, run.type))}`)
    throw error
  }
  const files = await place.getFiles(config.mediaDir).catch((error) => {
    log.writeRestore(S.logMediaNotListed(syncErrorWords(error, run.type)))
    throw error
  })
  log.write(`📥 🎬 ${S.logRestoreMedia}\n`)
  if (files.length === 0) return log.writeRestore(S.logNoRemoteMedia)
  log.writeRestore(S.logRemoteMedia(files.length))
  await pullMedias(run, files)
}

async function pullMedias(run: SyncRun, files: readonly SyncFile[]): Promise<void> {
  const { log, local } = run
  const { count, files: stored } = await local.getLocalMedias()
  if (count === 0) return log.writeRestore(S.logNoMediaWanted)
  log.writeRestore(S.logMediaToCheck(count))

  const remote = new Map<string, SyncFile>()
  // If two listed files share a name, the later one wins.
  await inPieces(files, (file) => remote.set(file.name, file))
  const sizes = await sizesOf(stored.keys())
  const wanted: [target: string, file: SyncFile][] = []
  let [skipped, notFound] = [0, 0]
  await inPieces(stored.keys(), (target) => {
    const [file, own] = [remote.get(nameAtPlace(target)), sizes.get(target)]
    // After 2 skipped files and 1 not found, the number is 4, so this must be called before the
    // counter rises.
    const say = (what: string) => log.writeRestoreMedia(`(${skipped + notFound + 1}/${count}) ${what}`)
    // A size of 0 counts as missing, so an empty file is fetched again.
    if (file && (!own || own !== file.size)) {
      if (own !== undefined) say(S.logOtherSize(basename(target)))
      wanted.push([target, file])
    } else if (own === undefined) {
      say(S.logFileNowhere(basename(target)))
      notFound++
    } else {
      say(S.logFileHere(basename(target)))
      skipped++
    }
  })

  log.writeRestoreMedia(S.logMediaMissing(wanted.length, skipped))
  const tasks = wanted.map(([target, file]): SyncTask => {
    const perform = () => {
      log.writeRestoreMedia(`🚀 ${S.logDownloading(`${file.name}, ${formatBytes(file.size)}`)}`)
      // The promise is returned so that `transfer` can wait for the download and see its failure.
      // `fetchMedia` notes the arrival only once the file has been fetched.
      return fetchMedia(run, file, target)
    }
    return { what: S.logDownload(file.name), perform }
  })
  const result = await transfer(run, tasks, `📦 ${S.logDownloadProgress}`, log.writeRestoreMedia)
  const { successCount, failedCount } = result
  log.writeRestore(`${failedCount === 0 ? '✅' : '❌'} ${S.logDownloadEnd(successCount, failedCount)}\n`)
  if (failedCount > 0) throw filesLeft(`${failedCount} files were not downloaded`, result)
}
