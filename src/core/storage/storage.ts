import { readdir, rm } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { AppException } from '#common/errors/app_exception.ts'
import { formatSize } from '#common/files/format_size.ts'
import type { KeptFolder, Room, StorageUse, WorkFolder } from '#common/files/storage_use.ts'
import type { PathHelper } from '#core/files/path_helper.ts'
import type { Jobs } from '#core/jobs/jobs.ts'
import type { Recordings } from '#core/recordings/recordings.ts'
import { sizesOf } from '#core/sync/files/sizes_of.ts'
import { folderSize } from './folder_size.ts'

interface Parts {
  readonly paths: PathHelper
  readonly jobs: Jobs
  readonly recordings: Recordings
}

/** Measures the diary's folders, and clears those that only help at some work. */
export class Storage {
  readonly #parts: Parts

  constructor(parts: Parts) {
    this.#parts = parts
  }

  async measure(): Promise<StorageUse> {
    const { paths } = this.#parts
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
      others: await Promise.all((await this.#others()).map((name) => roomOf(join(root, name)))),
      report: await this.#calculateSize(),
    }
  }

  async clear(folder: WorkFolder): Promise<void> {
    await this.#empty(await this.#folders[folder]())
  }

  async clearOther(name: string): Promise<void> {
    if ((await this.#others()).includes(name))
      await this.#empty(join(await this.#parts.paths.localCacheDir(), name))
  }

  /** With what SQLite hasn't moved into the file itself yet. */
  async #databaseSize(): Promise<number> {
    const path = await this.#parts.paths.localDbPath()
    const sizes = await sizesOf([path, `${path}-wal`])
    return [...sizes.values()].reduce((sum, size) => sum + size, 0)
  }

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
    const known = await Promise.all(Object.values(this.#folders).map((find) => find()))
    const root = await this.#parts.paths.localCacheDir()
    const found = await readdir(root, { withFileTypes: true })
    return found
      .filter((entry) => entry.isDirectory() && !known.includes(join(root, entry.name)))
      .map(({ name }) => name)
  }

  /** Not under the hands of whoever works there, nor with a sound that the person may still want. */
  async #empty(folder: string): Promise<void> {
    const { jobs, recordings } = this.#parts
    const isBusy =
      jobs.list().some(({ status }) => status === 'running') || (await recordings.left()) !== null
    if (isBusy) throw new AppException('Some work is under way', 'errorBusy')
    for (const name of await readdir(folder)) await rm(join(folder, name), { recursive: true, force: true })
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
