import { randomUUID } from 'node:crypto'
import { chmod, mkdir } from 'node:fs/promises'
import { join, sep } from 'node:path'

/** Defines where the diary stores its files. Folders are created when they are first used. */
export class PathHelper {
  readonly #documents: string
  readonly #temporary: string
  readonly #cache: string
  readonly #support: string
  /** Folder for files that the user has picked or shared. Files that are older than a week are deleted. */
  readonly picked: string

  constructor(home: string) {
    this.#documents = join(home, 'documents')
    this.#temporary = join(home, 'tmp')
    this.#cache = join(home, 'cache')
    this.#support = join(home, 'support')
    this.picked = join(this.#temporary, 'picked')
  }

  /**
   * Returns the data root: the folder with the database, the media and all other files of the diary. It contains nothing else.
   */
  localCacheDir = () => ensureFolder(this.#documents)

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

  appTmpPath = () => ensureFolder(this.#temporary)

  /** Creates a new folder for each picked file, because two files may have the same name. */
  freshPickedDir = () => ensureFolder(join(this.picked, randomUUID()))

  /** Whether a file is the app's copy of a file that the user has picked. The copy can be deleted after use. */
  isPicked = (path: string): boolean => path.startsWith(this.picked + sep)

  /** Folder for files that are only needed for a short time, such as images that are rendered for sharing. */
  localTemporaryDir = () => ensureFolder(join(this.#temporary, 'VomoDiaryTemporary'))

  appCachePath = () => ensureFolder(this.#cache)

  /** Folder for settings, secrets and usage data. It is outside the data root, so that exports and backups don't contain it. */
  appSupportPath = () => ensureFolder(this.#support)

  #createLocalDir(name: string): Promise<string> {
    return ensureFolder(join(this.#documents, name))
  }
}

/**
 * Creates a folder that only its owner can access. Phones protect the folders of apps anyway, but a computer may have several
 * users.
 */
async function ensureFolder(folder: string): Promise<string> {
  await mkdir(folder, { recursive: true, mode: 0o700 })
  // A folder that was restored from a backup may have lost its permissions. Some file systems have none, so errors are ignored.
  await chmod(folder, 0o700).catch(() => {})
  return folder
}
