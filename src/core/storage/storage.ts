/*
 * Measures how much disk space the app's folders take, and empties the ones that may be emptied.
 * Measuring combines the database size, the usual folders, the remaining folders beside the
 * database and a text report. Both ways of clearing end in one shared method, which refuses if a
 * backup lies in the folder or a job is running. Paths come from the path helper at the time of
 * the call, so nothing is cached between calls.
 */
import { readdir } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { AppException } from '#common/errors/app_exception.ts'
import { formatSize } from '#common/files/format_size.ts'
import type { KeptFolder, Room, StorageUse, WorkFolder } from '#common/files/storage_use.ts'
import { isWithin } from '#core/files/allowed_paths.ts'
import { FileTools } from '#core/files/file_tools.ts'
import type { PathHelper } from '#core/files/path_helper.ts'
import type { Jobs } from '#core/jobs/jobs.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import { sizesOf } from '#core/sync/files/sizes_of.ts'
import { folderSize } from './folder_size.ts'
import { ifNobodyWorks } from './if_nobody_works.ts'

interface Parts {
  readonly paths: PathHelper
  readonly jobs: Jobs
  readonly settings: KeyValueStore
}

/** Measures the diary's folders, and clears those that only help at some work. */
export class Storage {
  readonly #parts: Parts

  constructor(parts: Parts) {
    this.#parts = parts
  }

  async measure(): Promise<StorageUse> {
    const { paths } = this.#parts
    // The name is the last part of the path on disk, which can differ from the id under which the
    // folder is returned.
    const roomOf = async (path: string): Promise<Room> => {
      return { name: basename(path), bytes: await folderSize(path) }
    }
    const folders = Object.fromEntries(
      await Promise.all(
        Object.entries(this.#folders).map(async ([id, find]) => [id, await roomOf(await find())]),
      ),
    )
    const root = await paths.localCacheDir()
    return {
      database: await this.#databaseSize(),
      folders,
      others: await Promise.all(
        (await this.#others()).map(async (name) => ({
          ...(await roomOf(join(root, name))),
          canGo: isLogFolder(name),
        })),
      ),
      report: await this.#calculateSize(),
    }
  }

  /**
   * The parameter type is what keeps folders such as image out, because the lookup contains those
   * too.
   */
  async clear(folder: WorkFolder): Promise<void> {
    await this.#empty(await this.#folders[folder]())
  }

  /**
   * Any name but the two log folders is ignored without an error. As the name is compared as a
   * whole, a value like ../support doesn't reach the join.
   */
  async clearOther(name: string): Promise<void> {
    if (isLogFolder(name)) await this.#empty(join(await this.#parts.paths.localCacheDir(), name))
  }

  /** With what SQLite hasn't moved into the file itself yet. */
  async #databaseSize(): Promise<number> {
    const path = await this.#parts.paths.localDbPath()
    const sizes = await sizesOf([path, `${path}-wal`])
    return [...sizes.values()].reduce((sum, size) => sum + size, 0)
  }

  /**
   * The functions are taken off the path helper and called without it as their `this`, so they
   * must work unbound. The record type demands an entry for each folder id.
   */
  get #folders(): Readonly<Record<KeptFolder | WorkFolder, () => Promise<string>>> {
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

  /** The names of all other folders beside the database. */
  async #others(): Promise<string[]> {
    // Whole paths are compared, so the path helper has to write them just as join does. Single
    // files, the database among them, drop out through the directory check.
    const known = await Promise.all(Object.values(this.#folders).map((find) => find()))
    const root = await this.#parts.paths.localCacheDir()
    const found = await readdir(root, { withFileTypes: true })
    return found
      .filter((entry) => entry.isDirectory() && !known.includes(join(root, entry.name)))
      .map(({ name }) => name)
  }

  /** Not under the hands of whoever works there, nor where the person keeps a backup. */
  async #empty(folder: string): Promise<void> {
    const backup = this.#parts.settings.record('sync_preference')?.localSyncDir
    if (backup && isWithin(folder, backup)) throw new AppException('A backup lies there', 'errorHoldsBackup')
    // Listing comes before the job check on purpose. Nothing is awaited between that check and the
    // start of the deletions, so no job can begin in between. The folder itself remains.
    const names = await readdir(folder)
    ifNobodyWorks(this.#parts.jobs)
    await Promise.all(names.map((name) => FileTools.deleteDirectory(join(folder, name))))
  }

  async #calculateSize(): Promise<string> {
    const { paths } = this.#parts
    const documents = await paths.localCacheDir()
    // The home folder is taken to be the parent of the documents folder. The report cuts its
    // length off the paths, so /h/documents becomes /documents if home is /h.
    const home = dirname(documents)
    const folders = [documents, await paths.appCachePath(), await paths.appSupportPath()]
    // The first result is the total of the whole home folder, not the sum of the other three. The
    // rest keep the order of `folders`, which the labels below must match.
    const [total = 0, ...sizes] = await Promise.all([home, ...folders].map(folderSize))
    const lines = ['Documents', 'Cache', 'Support'].map((name, index) => {
      return `${name}: ${formatSize(sizes[index] ?? 0)}(${folders[index]?.slice(home.length)})\n`
    })
    return `Total: ${formatSize(total)}\n${lines.join('')}`
  }
}

/**
 * The others stay. Among the recordings lie those of entries and comments that aren't saved yet, and what the diary
 * doesn't know may be the person's own.
 */
const isLogFolder = (name: string) => name === 'log' || name === 'error'
