import { existsSync, lstatSync } from 'node:fs'
import { copyFile, mkdir, readdir, rm, stat, writeFile } from 'node:fs/promises'
import { basename, join, sep } from 'node:path'
import type { SyncConfig } from '#common/records/sync/sync_config.ts'
import type { SyncFile } from '#common/records/sync/sync_file.ts'
import { S } from '#common/texts/s.ts'
import { draftMark, writeWhole } from '#core/files/write_whole.ts'
import { inPieces } from '#core/jobs/in_pieces.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import type { ISyncRemoteDataController } from './remote_data_controller.ts'

/** Another device may be writing it; one that is a day old was left by a diary that has ended meanwhile. */
const draftLife = 24 * 3_600_000

/** A folder on this device, which another program mirrors or which lies on a stick. */
export class LocalDeviceDataController implements ISyncRemoteDataController {
  #mediaDir = ''

  async init({ rootDir, mediaDir }: SyncConfig): Promise<void> {
    if (!rootDir) throw SyncError.invalidConfig('没有文件夹', { words: S.selectLocalFolderFirstToast })
    this.#mediaDir = mediaDir
    try {
      await mkdir(mediaDir, { recursive: true })
      const probe = join(rootDir, 'test.txt')
      // Somebody may have a file of that name there.
      if (existsSync(probe)) return
      await writeFile(probe, 'test', { flag: 'wx' })
      await rm(probe)
    } catch (error) {
      throw new SyncError('permission', '检查权限失败', { cause: error })
    }
  }

  /** At any depth. The folder for media lies in the one for snapshots, and is a matter of its own. */
  async getFiles(dir: string): Promise<readonly SyncFile[]> {
    try {
      await mkdir(dir, { recursive: true })
      const files: SyncFile[] = []
      for (const folders = [dir]; folders.length > 0; ) {
        const folder = folders.pop() as string
        await inPieces(await readdir(folder), (name) => {
          const path = folder + sep + name
          // Asked one by one without waiting: fifty thousand questions take the disk's threads many seconds.
          const facts = lstatSync(path, { throwIfNoEntry: false })
          if (facts?.isFile())
            files.push({ path, name, size: facts.size, createTime: Math.trunc(facts.ctimeMs) })
          else if (facts?.isDirectory() && path !== this.#mediaDir) folders.push(path)
        })
      }
      const drafts = files.filter(({ name }) => name.endsWith(draftMark))
      // The files have the machine's own time, whatever the diary's clock says.
      const old = drafts.filter(({ createTime }) => createTime < performance.timeOrigin - draftLife)
      for (const { path } of old) await rm(path, { force: true })
      return drafts.length > 0 ? files.filter((file) => !drafts.includes(file)) : files
    } catch (error) {
      throw new SyncError('unknown', '获取文件列表失败', { cause: error })
    }
  }

  async uploadFile(localPath: string, remoteDir: string): Promise<void> {
    const target = join(remoteDir, basename(localPath))
    try {
      const known = await stat(target).catch(() => undefined)
      if (known?.size) return
      await writeWhole(target, (_, draft) => copyFile(localPath, draft))
    } catch (error) {
      throw new SyncError('unknown', '添加文件失败', { cause: error })
    }
  }

  async downloadFile({ path }: SyncFile, draft: string): Promise<void> {
    try {
      await copyFile(path, draft)
    } catch (error) {
      throw new SyncError('unknown', '下载文件失败', { cause: error })
    }
  }

  async deleteFile({ path }: SyncFile): Promise<void> {
    try {
      await rm(path, { force: true })
    } catch (error) {
      throw new SyncError('unknown', '删除文件失败', { cause: error })
    }
  }
}
