import { randomUUID } from 'node:crypto'
import { chmod, mkdir } from 'node:fs/promises'
import { join, sep } from 'node:path'

/** The one place that knows where the diary keeps its files. Folders appear when they are first asked for. */
export class PathHelper {
  readonly #documents: string
  readonly #temporary: string
  readonly #cache: string
  readonly #support: string
  /** What the person has picked or shared. What lies there for a week was never used, and goes. */
  readonly picked: string

  constructor(home: string) {
    this.#documents = join(home, 'documents')
    this.#temporary = join(home, 'tmp')
    this.#cache = join(home, 'cache')
    this.#support = join(home, 'support')
    this.picked = join(this.#temporary, 'picked')
  }

  /** The data root: everything that belongs to the diary itself and nothing else. */
  localCacheDir = () => created(this.#documents)

  localImageDir = () => this.#createLocalDir('image')
  localSyncDir = () => this.#createLocalDir('sync')
  localLogDir = () => this.#createLocalDir('log')
  localFontDir = () => this.#createLocalDir('font')
  localExportDir = () => this.#createLocalDir('export')
  localHomeBackgroundDir = () => this.#createLocalDir('homeBackground')
  localRestoreDir = () => this.#createLocalDir('restore')
  localBackupDir = () => this.#createLocalDir('backup')
  localImportDir = () => this.#createLocalDir('import')
  localRecordDir = () => this.#createLocalDir('record')
  localErrorDir = () => this.#createLocalDir('error')
  localAvatarPath = () => this.#createLocalDir(join('image', 'avatar'))

  async fontPath(fileName: string): Promise<string> {
    return join(await this.localFontDir(), fileName)
  }

  async localDbPath(): Promise<string> {
    return join(await this.localCacheDir(), 'db.sqlite')
  }

  appTmpPath = () => created(this.#temporary)

  /** A new folder each time, since two photos may have the same name. */
  freshPickedDir = () => created(join(this.picked, randomUUID()))

  /** Whether a file is the copy of what the person has picked, and can go when it was used. */
  isPicked = (path: string): boolean => path.startsWith(this.picked + sep)

  /** Rendered share images and other short-lived files. */
  localTemporaryDir = () => created(join(this.#temporary, 'VomoDiaryTemporary'))

  appCachePath = () => created(this.#cache)

  /** Settings, secrets and the usage record: outside the data root, so that no archive takes them along. */
  appSupportPath = () => created(this.#support)

  #createLocalDir(name: string): Promise<string> {
    return created(join(this.#documents, name))
  }
}

/** A phone keeps an app's folders from everybody else; on a computer with several people their rights must. */
async function created(folder: string): Promise<string> {
  await mkdir(folder, { recursive: true, mode: 0o700 })
  // It may have come back from a backup that knows no rights. Some disks know none either.
  await chmod(folder, 0o700).catch(() => {})
  return folder
}
