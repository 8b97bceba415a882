/*
 * Packs the database into a temporary file and uploads it, then finds out by name which local
 * media files the place lacks and uploads those as a batch of tasks. Both halves take the
 * configuration, the place, the local data and the log from the run. If the database can't be
 * uploaded, the error ends the backup before the media are looked at.
 */
import { rm } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { inPieces } from '#core/jobs/in_pieces.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import { sizesOf } from '#core/sync/files/sizes_of.ts'
import { nameAtPlace } from '#core/sync/remote/remote_data_controller.ts'
import { snapshotName } from './run_name.ts'
import { filesLeft, type SyncRun, transfer } from './sync_run.ts'
import type { SyncTask } from './sync_task_executor.ts'

/**
 * The second half of a run: a snapshot of the diary as it is now, then the media that the place doesn't have. Answers
 * whether it has all of them now: another device may still have to bring some.
 */
export async function performBackup(run: SyncRun): Promise<boolean> {
  run.log.write('📤 [V2] 开始备份数据\n')
  await backupDatabase(run)
  return backupMedia(run)
}

async function backupDatabase(run: SyncRun): Promise<void> {
  const { config, start, place, log, local, isAutomatic } = run
  log.write('📤 💾 开始备份数据库文件')
  // Only automatic runs may skip the upload. A run that the user has started packs and uploads a
  // snapshot even if nothing has changed.
  if (isAutomatic && (await local.isKeptAmong(await place.getFiles(config.rootDir)))) {
    return log.writeBackup('数据库没有变化，无需上传。\n')
  }
  const name = snapshotName(config, local.getAppVersion(), start)
  const path = join(await local.getLocalSyncCacheDir(), name)
  try {
    const state = await local.packDatabase(path)
    await place.remote.uploadFile(path, config.rootDir)
    // Noted only after the upload has succeeded, so a snapshot that never arrived isn't recorded
    // as kept. The state is the one that packing returned.
    await local.noteKept(name, state)
    log.writeBackup(`✅ 成功(${name})\n`)
  } catch (error) {
    log.writeBackup(`❌ [上传数据库文件失败]失败(${(error as Error).message})`)
    throw SyncError.of(error, '备份数据库文件失败')
  } finally {
    // Runs after success and failure alike. With `force`, it doesn't matter if packing failed
    // before the file existed.
    await rm(path, { force: true })
  }
}

/** Media are known by their names alone, which no two of them share. */
async function backupMedia(run: SyncRun): Promise<boolean> {
  const { config, place, log, local } = run
  log.write('📤 🎬开始备份媒体文件 (V2 Engine)\n')
  const files = await place.getFiles(config.mediaDir).catch((error) => {
    log.writeBackup(`获取远程媒体文件列表失败: ${error.message}`)
    throw error
  })
  const remote = new Set<string>()
  await inPieces(files, ({ name }) => remote.add(name))
  log.writeBackup(`远端媒体文件数量: ${remote.size}`)
  const { count, files: stored } = await local.getLocalMedias()
  log.writeBackup(`本地媒体文件数量: ${count}`)
  if (count === 0) {
    log.writeBackup('本地没有媒体文件，无需备份。\n')
    return true
  }

  const fresh = new Map<string, string>()
  await inPieces(stored, ([file, { path }]) => {
    if (!remote.has(nameAtPlace(file))) fresh.set(file, path)
  })
  if (fresh.size === 0) {
    log.writeBackup(`所有 ${count} 个本地媒体文件均已备份，无需上传。\n`)
    return true
  }
  log.writeBackup(`发现 ${fresh.size} 个新文件需要上传，已跳过 ${count - fresh.size} 个已存在文件。`)
  const sizes = await sizesOf(fresh.keys())
  const tasks: SyncTask[] = []
  await inPieces(fresh, ([file, path]) => {
    // A file that is recorded but absent on this device gets no task. It doesn't count as a
    // failure, but it affects the result below.
    if (!sizes.has(file)) return log.write(`📤 跳过: 本地文件不存在 ${path}`)
    const perform = async () => {
      // Checked when the task runs, right before the upload, and not when the list is made.
      await local.mustBeOwn(file)
      await place.remote.uploadFile(file, config.mediaDir)
    }
    tasks.push({ what: `上传 ${basename(file)}`, perform })
  })
  const result = await transfer(run, tasks, '媒体文件上传进度', log.writeBackupMedia)
  const { successCount, failedCount } = result
  log.writeBackup(`备份完成: 成功: ${successCount}, 失败: ${failedCount}\n`)
  if (failedCount > 0) throw filesLeft(`备份媒体文件部分失败 (${failedCount} 个)`, result)
  // Reached only without failed uploads. If 5 files are fresh and 1 of them is absent here, there
  // are 4 tasks, and the answer is false although all 4 were uploaded.
  return tasks.length === fresh.size
}
