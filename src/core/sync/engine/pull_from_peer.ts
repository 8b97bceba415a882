import { basename } from 'node:path'
import { formatBytes } from '#common/files/format_bytes.ts'
import { SyncFile } from '#common/records/sync/sync_file.ts'
import { now } from '#common/time/clock.ts'
import { inPieces } from '#core/jobs/in_pieces.ts'
import { sizesOf } from '#core/sync/files/sizes_of.ts'
import { nameAtPlace } from '#core/sync/remote/remote_data_controller.ts'
import { fetchMedia, restoreFromDatabaseFile } from './restore.ts'
import { filesLeft, type SyncRun, transfer } from './sync_run.ts'
import { percentOf, type SyncTask } from './sync_task_executor.ts'

/** Takes over the diary of another device in the same room: its entries, then the media that are missing here. */
export async function pullFromPeer(run: SyncRun): Promise<void> {
  const { config, place, log } = run
  log.write('📥 💾开始还原数据库\n')
  try {
    await restoreFromDatabaseFile(run, SyncFile.localSendDatabaseFile)
  } catch (error) {
    log.writeRestore('❌还原数据库失败')
    throw error
  }
  const files = await place.getFiles(config.mediaDir).catch((error) => {
    log.writeRestore(`获取媒体文件失败: ${error.message}`)
    throw error
  })
  log.write('📥 🎬 开始还原媒体文件\n')
  if (files.length === 0) return log.writeRestore('远端似乎没有媒体文件')
  log.writeRestore(`找到媒体文件数量: ${files.length}`)
  await pullMedias(run, files)
}

async function pullMedias(run: SyncRun, files: readonly SyncFile[]): Promise<void> {
  const { config, log, local } = run
  const { count, files: stored } = await local.getLocalMedias()
  if (count === 0) return log.writeRestore('似乎是第一次同步，本地没有媒体文件')
  log.writeRestore(`本地媒体文件数量: ${count}`)
  log.writeRestore(`开始下载本地不存在文件，同步方式: ${config.runtimeType}`)

  const remote = new Map<string, SyncFile>()
  await inPieces(files, (file) => remote.set(file.name, file))
  const sizes = await sizesOf(stored.keys())
  const wanted: [target: string, file: SyncFile][] = []
  let [skipped, notFound] = [0, 0]
  await inPieces(stored.keys(), (target) => {
    const [file, own] = [remote.get(nameAtPlace(target)), sizes.get(target)]
    const say = (what: string) =>
      log.writeRestoreMedia(`下载本地不存在的文件(${skipped + notFound + 1}/${count}): ${what}`)
    if (file && (!own || own !== file.size)) {
      if (own !== undefined) say('文件大小不一致，删除文件重新下载')
      wanted.push([target, file])
    } else if (own === undefined) {
      say(`文件不存在，跳过 ${basename(target)} `)
      notFound++
    } else {
      say('文件存在，跳过')
      skipped++
    }
  })

  const start = now()
  const seconds = () => Math.trunc((now() - start) / 1000)
  log.writeRestoreMedia(`开始下载本地不存在的文件: ${wanted.length}个 ...`)
  const failures = new Map<string, string>()
  const tasks = wanted.map(([target, file]): SyncTask => {
    const perform = async () => {
      log.writeRestoreMedia(`🚀 开始下载: ${file.name} (${formatBytes(file.size)})`)
      try {
        await fetchMedia(run, file, target)
        failures.delete(file.name)
      } catch (error) {
        failures.set(file.name, (error as Error).message)
        throw error
      }
    }
    return { what: `下载 ${file.name}`, perform }
  })
  const result = await transfer(run, tasks, '📦 总进度', log.writeRestoreMedia)
  const { successCount: ok, failedCount: failed } = result
  if (tasks.length > 0) {
    const rate = percentOf(ok, tasks.length)
    log.writeRestoreMedia(
      `🎉 批量下载完成！总耗时: ${seconds()}秒 | ✅ 成功: ${ok} | ❌ 失败: ${failed} | 成功率: ${rate}%`,
    )
  }
  log.writeRestoreMedia(`下载本地不存在的文件完成，耗时: ${seconds()}秒`)
  for (const [name, why] of failures) log.writeRestoreMedia(`下载失败: ${name} - ${why}`)
  log.writeRestore(
    `${failed === 0 ? '✅' : '❌'} 下载文件操作 ${count} 次 成功: ${ok} 次, 失败: ${failed} 次, 跳过: ${skipped} 次, 不存在: ${notFound} 次, 错误中断: 0 次\n`,
  )
  if (failed > 0) throw filesLeft('下载失败', result)
}
