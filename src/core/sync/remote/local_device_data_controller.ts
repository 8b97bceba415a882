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
import { reasonOf } from '#common/errors/error_reason.ts'
import type { SyncConfig } from '#common/records/sync/sync_config.ts'
import type { SyncFile } from '#common/records/sync/sync_file.ts'
import { S } from '#common/texts/s.ts'
import { aDay, aMinute } from '#common/time/durations.ts'
import { isWithin } from '#core/files/allowed_paths.ts'
import { copyTo, draftSuffix, writeAtomically } from '#core/files/atomic_files.ts'
import { ensureFreeSpace } from '#core/files/free_space.ts'
import { SyncError } from '#core/sync/errors/sync_error.ts'
import { listFiles } from './list_files.ts'
import type { InitOptions, ISyncRemoteDataController } from './remote_data_controller.ts'

/** Another device may be writing it; one that is a day old was left by a diary that has ended meanwhile. */
const draftLife = aDay

/** Node.js has four threads for the disk. If the drive hangs, one of them is left for the diary. */
const threads = 3

const notThere = (words: string, cause?: unknown) =>
  new SyncError('permission', 'The folder is not there', { words, cause })

/** Where an open file or folder lies, whatever its path leads to by now. Not all systems tell it. */
const placeOf = ({ fd }: FileHandle): Promise<string | undefined> =>
  readlink(`/proc/self/fd/${fd}`).catch(() => undefined)

async function placeOfFolder(path: string): Promise<string | undefined> {
  const folder = await open(path).catch(() => undefined)
  return folder && placeOf(folder).finally(() => folder.close())
}

/** A folder on this device, which another program mirrors, or which lies on a stick or on a drive in the network. */
export class LocalDeviceDataController implements ISyncRemoteDataController {
  readonly #limit = pLimit(threads)
  #mediaDir = ''
  /** The folder that the person has chosen, where the system can say of an open file whether it lies there. */
  #place: string | undefined
  #signal = new AbortController().signal

  async init(config: SyncConfig, { signal, isTest }: InitOptions): Promise<void> {
    const { rootDir, mediaDir } = config
    if (!rootDir)
      throw SyncError.invalidConfig('There is no folder', { words: S.selectLocalFolderFirstToast })
    this.#mediaDir = mediaDir
    this.#signal = signal
    const tryIt = async () => {
      // Where a drive isn't connected, the diary would write a copy on this device's own disk, and call it a success.
      const found = await readdir(dirname(rootDir)).catch((cause) => {
        throw cause.code === 'ENOENT' ? notThere(S.syncFolderIsMissing, cause) : cause
      })
      // On some systems the folder in which a drive appears stays without it, and is empty then.
      const isKnown = config.runtimeType === 'local' && config.isKnown
      if (isKnown && found.length === 0) throw notThere(S.syncFolderIsEmpty)
      // The folder may stand open to all accounts of this computer. Its group may share the diary's own folders there.
      await mkdir(mediaDir, { recursive: true, mode: 0o770 })
      const [chosen = '', own = ''] = await Promise.all(
        [dirname(rootDir), mediaDir].map((dir) => realpath(dir)),
      )
      if (!isWithin(chosen, own)) throw new Error('This folder leads elsewhere')
      this.#place = (await placeOfFolder(chosen)) === chosen ? chosen : undefined
      const probe = join(rootDir, 'test.txt')
      try {
        await writeFile(probe, 'test', { flag: 'wx' })
      } catch (error) {
        // Somebody may have a file of that name there, or another device tries the folder at this moment.
        if ((error as NodeJS.ErrnoException).code === 'EEXIST') return
        // What others have written can be read all the same.
        if (isTest || reasonOf(error) !== 'errorNoSpace') throw error
      }
      // On a full disk it may not even have come to be.
      await rm(probe, { force: true })
    }
    await this.#perform(tryIt, 'The folder can’t be used', {
      type: 'permission',
      patience: 5 * aMinute,
      isForPlace: true,
    })
  }

  /** At any depth. The folder for media lies in the one for snapshots, and is a matter of its own. */
  getFiles(dir: string): Promise<readonly SyncFile[]> {
    const list = async () => {
      const files = await listFiles({ dir, except: this.#mediaDir })
      const drafts = files.filter(({ name }) => name.endsWith(draftSuffix))
      // The files have the machine's own time, whatever the diary's clock says.
      const old = drafts.filter(({ createTime }) => createTime < performance.timeOrigin - draftLife)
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
        await this.#mustLieHere(file)
        await copyTo(file, localPath)
      })
    }
    return this.#perform(copy, 'The file can’t be put there', { isForPlace: true })
  }

  downloadFile({ path }: SyncFile, draft: string): Promise<void> {
    const copy = async () => {
      const file = await open(path)
      try {
        await this.#mustLieHere(file)
        // A file can say that it is larger than its disk.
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

  /** Whoever shares the folder can put links there, and would get or replace this person's other files by them. */
  async #mustLieHere(file: FileHandle): Promise<void> {
    const place = await placeOf(file)
    if (this.#place && place && !isWithin(this.#place, place)) throw new Error('This file lies elsewhere')
  }

  /** A drive that hangs can't be stopped. Nobody waits for it for ever, and not when the person has had enough. */
  async #perform<Result>(
    work: () => Promise<Result>,
    failure: string,
    {
      type = 'unknown',
      patience = 60 * aMinute,
      isForPlace = false,
    }: { type?: 'unknown' | 'permission'; patience?: number; isForPlace?: boolean } = {},
  ): Promise<Result> {
    const signal = this.#signal
    let stop = () => {}
    let timer: NodeJS.Timeout | undefined
    const stopped = new Promise<never>((_, reject) => {
      stop = () => reject(signal.reason)
      signal.addEventListener('abort', stop)
      timer = setTimeout(() => reject(new DOMException('The folder hangs', 'TimeoutError')), patience)
    })
    try {
      return await Promise.race([this.#limit(work), stopped])
    } catch (cause) {
      if (cause instanceof SyncError) throw cause
      const isFull = isForPlace && reasonOf(cause) === 'errorNoSpace'
      throw new SyncError(isFull ? 'insufficientStorage' : type, failure, { cause })
    } finally {
      signal.removeEventListener('abort', stop)
      clearTimeout(timer)
    }
  }
}
