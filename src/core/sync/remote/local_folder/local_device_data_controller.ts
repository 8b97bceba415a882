import {
  type FileHandle,
  mkdir,
  open,
  readdir,
  readlink,
  realpath,
  rm,
  stat,
  writeFile,
} from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import pLimit from 'p-limit'
import { classifyError } from '#common/errors/error_reason.ts'
import type { SyncFile } from '#common/records/sync/remote_file.ts'
import type { SyncConfig } from '#common/records/sync/sync_run_config.ts'
import { S } from '#common/texts/s.ts'
import { systemTime } from '#common/time/clock.ts'
import { aDay, aMinute } from '#common/time/durations.ts'
import { isWithin } from '#core/files/allowed_paths.ts'
import { copyToOpenFile, draftSuffix, writeAtomically } from '#core/files/atomic_files.ts'
import { ensureFreeSpace } from '#core/files/free_space.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import type { InitOptions, ISyncRemoteDataController } from '#core/sync/remote/remote_data_controller.ts'
import { listFilesRecursively } from './list_files_recursively.ts'

/** Age in ms after which a temporary file in the sync folder is deleted. Another device may still be writing a newer one. */
const maxDraftAge = aDay

/**
 * Maximum number of parallel file operations in the sync folder. Node.js has four threads for the disk: if the drive hangs, one
 * stays free for the rest of the app.
 */
const maxParallelOperations = 3

const missingFolderError = (userMessage: string, cause?: unknown) =>
  new SyncError('permission', 'The folder does not exist', { userMessage, cause })

/**
 * Returns the real path of an open file or folder, even if a link was changed after opening it. Undefined on systems that don't
 * tell this path.
 */
const realPathOf = ({ fd }: FileHandle): Promise<string | undefined> =>
  readlink(`/proc/self/fd/${fd}`).catch(() => undefined)

async function realPathOfFolder(path: string): Promise<string | undefined> {
  const folder = await open(path).catch(() => undefined)
  return folder && realPathOf(folder).finally(() => folder.close())
}

/** Syncs through a folder on this device. Another program may mirror it, or it is on a USB stick or a network drive. */
export class LocalDeviceDataController implements ISyncRemoteDataController {
  readonly #limit = pLimit(maxParallelOperations)
  #mediaDir = ''
  /** Real path of the folder that the user has chosen. Undefined if the system can't tell the path of an open file. */
  #chosenFolder: string | undefined
  #signal = new AbortController().signal

  async init(config: SyncConfig, { signal, isTest }: InitOptions): Promise<void> {
    const { rootDir, mediaDir } = config
    if (!rootDir)
      throw SyncError.invalidConfig('No folder is chosen', { userMessage: S.selectLocalFolderFirstToast })
    this.#mediaDir = mediaDir
    this.#signal = signal
    const prepareFolder = async () => {
      // Check that the chosen folder exists. If its drive isn't connected, the app would create the folder on this device's own
      // disk, and the sync would seem to succeed.
      const siblings = await readdir(dirname(rootDir)).catch((cause) => {
        throw cause.code === 'ENOENT' ? missingFolderError(S.syncFolderIsMissing, cause) : cause
      })
      // When a drive is disconnected, some systems keep an empty folder in its place.
      const isKnown = config.runtimeType === 'local' && config.isKnown
      if (isKnown && siblings.length === 0) throw missingFolderError(S.syncFolderIsEmpty)
      // The chosen folder may be accessible to all users of this computer. The folders that the app creates in it are
      // accessible only to the owner and the group, because the user may share them with the group.
      for (const dir of [rootDir, mediaDir]) {
        // The option `recursive` would report a read-only disk as a missing folder.
        await mkdir(dir, { mode: 0o770 }).catch((error) => {
          if (error.code !== 'EEXIST') throw error
        })
      }
      // On Windows, `realpath` fails on some virtual drives, such as those of programs that encrypt a folder. Then the path is
      // used as it is.
      const [chosen = '', mediaFolder = ''] = await Promise.all(
        [dirname(rootDir), mediaDir].map((dir) => realpath(dir).catch(() => dir)),
      )
      if (!isWithin(chosen, mediaFolder)) {
        throw new SyncError('permission', 'A symbolic link leads out of the folder', {
          userMessage: S.syncFolderLeadsOut,
        })
      }
      this.#chosenFolder = (await realPathOfFolder(chosen)) === chosen ? chosen : undefined
      const probe = join(rootDir, 'test.txt')
      try {
        await writeFile(probe, 'test', { flag: 'wx' })
      } catch (error) {
        // A file with the name of the test file exists already. It may belong to the user, or another device is testing the
        // folder at this moment.
        if ((error as NodeJS.ErrnoException).code === 'EEXIST') return
        // Even if the disk is full, the files of other devices can be read, so the sync goes on.
        if (isTest || classifyError(error) !== 'errorNoSpace') throw error
      }
      // `force` prevents an error if the test file doesn't exist, because the disk was too full to create it.
      await rm(probe, { force: true })
    }
    await this.#perform(prepareFolder, 'The folder can’t be used', {
      type: 'permission',
      timeout: 5 * aMinute,
      isWriting: true,
    })
  }

  /**
   * Returns the files below a folder at any depth. The media folder is inside the snapshot folder, but isn't part of its
   * listing.
   */
  getFiles(dir: string): Promise<readonly SyncFile[]> {
    const list = async () => {
      const files = await listFilesRecursively({ dir, except: this.#mediaDir })
      const drafts = files.filter(({ name }) => name.endsWith(draftSuffix))
      // File times come from the system clock, so they can't be compared with `now()`, which may have an offset.
      const old = drafts.filter(({ createTime }) => createTime < systemTime() - maxDraftAge)
      for (const { path } of old) await rm(path, { force: true })
      return drafts.length > 0 ? files.filter((file) => !drafts.includes(file)) : files
    }
    return this.#perform(list, 'The folder can’t be listed')
  }

  uploadFile(localPath: string, remoteDir: string): Promise<void> {
    const target = join(remoteDir, basename(localPath))
    const copy = async () => {
      const known = await stat(target).catch(() => undefined)
      if (known?.size) return
      await writeAtomically(target, async (file) => {
        await this.#assertInsideFolder(file)
        await copyToOpenFile(file, localPath)
      })
    }
    return this.#perform(copy, 'The file can’t be written', { isWriting: true })
  }

  downloadFile({ path }: SyncFile, draft: string): Promise<void> {
    const copy = async () => {
      const file = await open(path)
      try {
        await this.#assertInsideFolder(file)
        // Check the free disk space, because a sparse file can claim to be larger than the disk on which it lies.
        await ensureFreeSpace(dirname(draft), (await file.stat()).size)
        await writeFile(draft, file.createReadStream({ highWaterMark: 1 << 20 }))
      } finally {
        await file.close()
      }
    }
    return this.#perform(copy, 'The file can’t be read')
  }

  deleteFile({ path }: SyncFile): Promise<void> {
    return this.#perform(() => rm(path, { force: true }), 'The file can’t be deleted')
  }

  /**
   * Throws if an open file isn't inside the chosen folder. Other people who share the folder could put symbolic links there, to
   * read or replace the user's other files.
   */
  async #assertInsideFolder(file: FileHandle): Promise<void> {
    const realPath = await realPathOf(file)
    if (this.#chosenFolder && realPath && !isWithin(this.#chosenFolder, realPath))
      throw new Error('This file is outside the chosen folder')
  }

  /**
   * Runs `work` in the sync folder, but stops waiting after a timeout or when the user stops the sync. `work` itself can't be
   * stopped if the drive hangs.
   */
  async #perform<Result>(
    work: () => Promise<Result>,
    failure: string,
    {
      type = 'unknown',
      timeout = 60 * aMinute,
      isWriting = false,
    }: { type?: 'unknown' | 'permission'; timeout?: number; isWriting?: boolean } = {},
  ): Promise<Result> {
    const signal = this.#signal
    let stop = () => {}
    let timer: NodeJS.Timeout | undefined
    const stopped = new Promise<never>((_, reject) => {
      stop = () => reject(signal.reason)
      signal.addEventListener('abort', stop)
      timer = setTimeout(
        () => reject(new DOMException('The folder does not respond', 'TimeoutError')),
        timeout,
      )
    })
    try {
      return await Promise.race([this.#limit(work), stopped])
    } catch (cause) {
      if (cause instanceof SyncError) throw cause
      const isFull = isWriting && classifyError(cause) === 'errorNoSpace'
      throw new SyncError(isFull ? 'insufficientStorage' : type, failure, { cause })
    } finally {
      signal.removeEventListener('abort', stop)
      clearTimeout(timer)
    }
  }
}
