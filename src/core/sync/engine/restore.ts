import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import type { SyncFile } from '#common/records/sync/sync_file.ts'
import { now } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import { safeFileName } from '#core/files/safe_file_name.ts'
import { inPieces } from '#core/jobs/in_pieces.ts'
import { isFatalError, SyncError } from '#core/sync/errors/sync_error.ts'
import { fetchFile } from '#core/sync/files/fetch_file.ts'
import { sizesOf } from '#core/sync/files/sizes_of.ts'
import { nameAtPlace } from '#core/sync/remote/remote_data_controller.ts'
import { snapshotsOfRuns, snapshotsToDelete, snapshotsToMerge } from './snapshots.ts'
import { filesLeft, type SyncRun, transfer } from './sync_run.ts'
import type { SyncTask } from './sync_task_executor.ts'

/**
 * The first half of a run: merges what other devices have written, then brings the media that are missing here. What
 * fails in one step doesn't keep the next one from its good work; the first failure is thrown in the end. Answers whether
 * all that it has found was whole.
 */
export async function performRestore(run: SyncRun): Promise<boolean> {
  const failures: unknown[] = []
  const attempt = async <Result>(step: (run: SyncRun) => Promise<Result>): Promise<Result | undefined> => {
    try {
      return await step(run)
    } catch (error) {
      run.signal.throwIfAborted()
      if (isFatalError(error)) throw error
      failures.push(error)
      return undefined
    }
  }
  await attempt(restoreDatabase)
  const isWhole = await attempt(restoreMedia)
  if (failures.length > 0) throw failures[0]
  return isWhole === true
}

/** Nobody has written since the last run, here or elsewhere. It looks at the snapshots alone, and not at all photos. */
export async function isUnchanged({ config, place, local }: SyncRun): Promise<boolean> {
  const files = await place.getFiles(config.rootDir)
  if (!(await local.isKeptAmong(files))) return false
  return snapshotsToMerge(snapshotsOfRuns(files, config), config, local.knows).every(local.knows)
}

async function restoreDatabase(run: SyncRun): Promise<void> {
  const { config, place, log, local } = run
  log.write('📥 💾 [V2] 开始还原数据库\n')
  const files = await place.getFiles(config.rootDir).catch((error) => {
    log.writeRestore(`获取数据库文件失败: ${error.message}`)
    throw error
  })
  const snapshots = snapshotsOfRuns(files, config)
  log.writeRestore(`找到数据库文件数量: ${snapshots.length}`)
  if (snapshots.length === 0) return log.writeRestore('数量为空，似乎是第一次同步')
  log.writeRestoreMedia(snapshots.map(({ name }) => name).join('\n'))

  const chosen = snapshotsToMerge(snapshots, config, local.knows)
  if (chosen.length === 0) log.writeRestore(`[是否过滤本设备]${config.filterSelf} 没有找到数据库文件`)
  const failures = new Map<SyncFile, unknown>()
  for (const file of chosen) {
    if (local.knows(file)) log.writeRestore(`已还原过(${file.name})`)
    else await restoreFromDatabaseFile(run, file).catch((error) => failures.set(file, error))
    run.signal.throwIfAborted()
  }
  await deleteOldSnapshots(run, snapshotsToDelete(snapshots, failures))
  const [failure] = failures.values()
  if (failure) throw failure
}

/** Merges one snapshot into the diary. */
export async function restoreFromDatabaseFile(run: SyncRun, file: SyncFile): Promise<void> {
  const { log, local } = run
  log.writeRestore(`开始下载(${file.name})`)
  const path = join(await local.getLocalSyncCacheDir(), safeFileName(file.name))
  try {
    await fetchFile(run, file, path)
    log.writeRestore(`开始还原(${file.name})`)
    await local.processDatabaseFile(path, file.name, log)
    log.writeRestore('✅还原日记成功\n')
  } catch (error) {
    log.writeRestore(`❌失败(${(error as Error).message})`)
    throw error
  } finally {
    await rm(path, { force: true })
  }
}

/** A place that is full of them is no reason to call off the run. */
async function deleteOldSnapshots({ place, log }: SyncRun, old: readonly SyncFile[]): Promise<void> {
  if (old.length === 0) return
  log.writeRestoreMedia(`准备删除 ${old.length} 个多余的数据库文件`)
  for (const file of old) {
    log.writeRestoreMedia(`删除多余的数据库文件: ${file.name}`)
    await place.remote.deleteFile(file).catch((error) => {
      log.writeRestoreMedia(`❌删除数据库文件失败 error: ${error.message}`)
    })
  }
}

/** Answers whether all files there are as long as their entries say. */
async function restoreMedia(run: SyncRun): Promise<boolean> {
  const { config, place, log, local } = run
  const nothingToDo = (why: string) => {
    log.writeRestore(why)
    return true
  }
  log.write('📥 🎬 开始还原媒体文件 (V2 Engine)\n')
  const files = await place.getFiles(config.mediaDir).catch((error) => {
    log.writeRestore(`获取媒体文件失败: ${error.message}`)
    throw error
  })
  if (files.length === 0) return nothingToDo('远端似乎没有媒体文件')
  log.writeRestore(`找到远程媒体文件数量: ${files.length}`)
  const { count, files: stored } = await local.getLocalMedias()
  if (count === 0) return nothingToDo('本地数据库没有媒体文件记录，无需还原。')
  log.writeRestore(`本地需要检查的媒体文件数量: ${count}`)

  const remote = new Map<string, SyncFile>()
  await inPieces(files, (file) => remote.set(file.name, file))
  const wanted = new Map<string, SyncFile>()
  let isWhole = true
  await inPieces(stored, ([target, { size }]) => {
    const file = remote.get(nameAtPlace(target))
    if (file) wanted.set(target, file)
    // Another program may still be bringing the rest. After a day it is as long as it gets.
    if (file && file.size < size && file.createTime > now() - aDay) isWhole = false
  })
  const sizes = await sizesOf(wanted.keys())
  const missing: [target: string, file: SyncFile][] = []
  await inPieces(wanted, ([target, file]) => {
    const own = sizes.get(target)
    if (!own || (file.size >= 0 && file.size !== own)) missing.push([target, file])
  })
  log.writeRestore(`分析完成: 需要下载 ${missing.length} 个, 本地已存在 ${wanted.size - missing.length} 个.`)
  if (missing.length === 0) {
    log.writeRestore('没有需要下载的媒体文件。\n')
    return isWhole
  }

  const tasks = missing.map(([target, file]): SyncTask => {
    return { what: `下载 ${file.name}`, perform: () => fetchMedia(run, file, target) }
  })
  const result = await transfer(run, tasks, '媒体文件下载进度', log.writeRestoreMedia)
  const { successCount, failedCount } = result
  log.writeRestore(`下载完成: 成功: ${successCount}, 失败: ${failedCount}\n`)
  if (failedCount > 0) {
    throw filesLeft(`媒体文件下载部分失败: 成功 ${successCount}, 失败 ${failedCount}`, result)
  }
  return isWhole
}

/** Fetches the one file that the diary has under a path. */
export async function downloadFile(run: SyncRun, target: string): Promise<void> {
  const { config, place, log } = run
  const files = await place.getFiles(config.mediaDir)
  const file = files.find(({ name }) => name === nameAtPlace(target))
  if (!file) throw new SyncError('network', '远端文件不存在')
  log.writeRestore(`开始下载(${file.name})`)
  await fetchMedia(run, file, target)
}

export async function fetchMedia(run: SyncRun, file: SyncFile, target: string): Promise<void> {
  await run.local.mustBeOwn(target)
  await fetchFile(run, file, target, run.local.keepOther)
  run.local.noteArrived(target)
}
