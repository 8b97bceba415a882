import { readdir, rm } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { AppException } from '#common/errors/error_with_reason.ts'
import { formatSize } from '#common/files/format_size.ts'
import type { FolderSize, StorageUse, TemporaryFolder, UserFolder } from '#common/files/storage_use.ts'
import { fileNamesInTexts, normalizeFileName } from '#core/db/media/file_names_in_texts.ts'
import { isWithin } from '#core/files/allowed_paths.ts'
import type { PathHelper } from '#core/files/app_folder_paths.ts'
import { deleteDirectory } from '#core/files/delete_directory.ts'
import { readFileSizes } from '#core/files/read_file_sizes.ts'
import type { Jobs } from '#core/jobs/jobs.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import { assertNoRunningJob } from './assert_no_running_job.ts'
import { folderSize } from './folder_size.ts'

interface Parts {
  readonly paths: PathHelper
  readonly jobs: Jobs
  readonly settings: KeyValueStore
}

/** Measures the folders of the app, and empties those that only contain temporary files. */
export class DiskUsageManager {
  readonly #parts: Parts

  constructor(parts: Parts) {
    this.#parts = parts
  }

  async measure(): Promise<StorageUse> {
    const { paths } = this.#parts
    const measureFolder = async (path: string): Promise<FolderSize> => {
      return { name: basename(path), bytes: await folderSize(path) }
    }
    const folders = Object.fromEntries(
      await Promise.all(
        Object.entries(this.#folders).map(async ([id, find]) => [id, await measureFolder(await find())]),
      ),
    )
    const root = await paths.localCacheDir()
    return {
      database: await this.#databaseSize(),
      folders,
      others: await Promise.all(
        (await this.#others()).map(async (other) => ({
          ...(await measureFolder(join(root, other.name))),
          isDeletable: mayDelete(other),
        })),
      ),
      report: await this.#calculateSize(),
    }
  }

  async clear(folder: TemporaryFolder): Promise<void> {
    await this.#empty(await this.#folders[folder]())
  }

  async clearOther(name: string, unsaved: readonly string[]): Promise<void> {
    const other = (await this.#others()).find((known) => known.name === name)
    if (!other || !mayDelete(other)) return
    const path = join(await this.#parts.paths.localCacheDir(), name)
    if (!other.isFolder) return rm(path, { force: true })
    const { settings } = this.#parts
    const needed = fileNamesInTexts([JSON.stringify(settings.snapshot()), ...unsaved])
    await this.#empty(path, (file) => !needed.has(normalizeFileName(file)))
  }

  /** Returns the size of the database in bytes, including the WAL. */
  async #databaseSize(): Promise<number> {
    const path = await this.#parts.paths.localDbPath()
    const sizes = await readFileSizes([path, `${path}-wal`])
    return [...sizes.values()].reduce((sum, size) => sum + size, 0)
  }

  get #folders(): Readonly<Record<UserFolder | TemporaryFolder, () => Promise<string>>> {
    const { paths } = this.#parts
    return {
      image: paths.localImageDir,
      font: paths.localFontDir,
      homeBackground: paths.localHomeBackgroundDir,
      export: paths.localExportDir,
      import: paths.localImportDir,
      backup: paths.localBackupDir,
      restore: paths.localRestoreDir,
      sync: paths.localSyncDir,
      temporary: paths.localTemporaryDir,
      cache: paths.appCachePath,
    }
  }

  /** Returns the files and folders next to the database that don't belong to the app's usual folders. */
  async #others(): Promise<OtherFile[]> {
    const known = await Promise.all(Object.values(this.#folders).map((find) => find()))
    const root = await this.#parts.paths.localCacheDir()
    const found = await readdir(root, { withFileTypes: true })
    return found
      .filter(({ name }) => !known.includes(join(root, name)) && !/^db\.sqlite(-|$)/.test(name))
      .map((entry) => ({ name: entry.name, isFolder: entry.isDirectory() }))
  }

  /** Deletes the content of a folder. Throws if a job is running, or if the folder contains a backup of the user. */
  async #empty(folder: string, mayDeleteFile = (_name: string) => true): Promise<void> {
    const backup = this.#parts.settings.record('sync_preference')?.localSyncDir
    if (backup && isWithin(folder, backup))
      throw new AppException('This folder contains a backup', 'errorHoldsBackup')
    const names = (await readdir(folder)).filter(mayDeleteFile)
    assertNoRunningJob(this.#parts.jobs)
    await Promise.all(names.map((name) => deleteDirectory(join(folder, name))))
  }

  async #calculateSize(): Promise<string> {
    const { paths } = this.#parts
    const documents = await paths.localCacheDir()
    const home = dirname(documents)
    const folders = [documents, await paths.appCachePath(), await paths.appSupportPath()]
    const [total = 0, ...sizes] = await Promise.all([home, ...folders].map(folderSize))
    const lines = ['Documents', 'Cache', 'Support'].map((name, index) => {
      return `${name}: ${formatSize(sizes[index] ?? 0)}(${folders[index]?.slice(home.length)})\n`
    })
    return `Total: ${formatSize(total)}\n${lines.join('')}`
  }
}

interface OtherFile {
  readonly name: string
  readonly isFolder: boolean
}

/**
 * Whether a file or folder may be deleted: logs, recordings that were copied into entries, and single files. A damaged database
 * is kept, because more of it may be recovered later. Unknown folders may belong to the user.
 */
const mayDelete = ({ name, isFolder }: OtherFile) =>
  isFolder ? ['log', 'error', 'record'].includes(name) : !name.startsWith('db.')
