import { statSync } from 'node:fs'
import { basename, normalize, sep } from 'node:path'
import type { SyncFile } from '#common/records/sync/remote_file.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { renameConflictingMedia } from '#core/db/media/rename_conflicting_media.ts'
import {
  addKnownSnapshot,
  clearKnownSnapshots,
  databaseFingerprint,
  isKnownSnapshot,
  snapshotsWithFingerprint,
} from '#core/db/merge/known_snapshots.ts'
import { markTextsShared, textsChangedSinceShared } from '#core/db/merge/last_shared_texts.ts'
import type { AllowedPaths } from '#core/files/allowed_paths.ts'
import type { PathHelper } from '#core/files/app_folder_paths.ts'
import type { DataFolders } from '#core/files/data_folders.ts'
import { ensureFreeSpace } from '#core/files/free_space.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import { type ReferencedMediaFile, referencedMediaFiles } from '#core/sync/files/referenced_media_files.ts'
import type { SyncLog } from '#core/sync/log/sync_log.ts'
import { mergeSnapshot } from '#core/sync/snapshot/merge_snapshot.ts'
import { packDatabase } from '#core/sync/snapshot/pack_database.ts'
import { snapshotPasswordOfAppVersion } from '#core/sync/snapshot/snapshot_password_of_app_version.ts'
import packageFacts from '../../../package.json'

interface Parts {
  readonly db: () => AppDb
  readonly folders: DataFolders
  readonly paths: PathHelper
  readonly allowed: AllowedPaths
  readonly archivePassword: string
  /** Called with true if this device has changes that are in no uploaded snapshot, and with false if it has none. */
  readonly onPendingChange: (isWaiting: boolean) => void
  /** Called with the name of each downloaded media file. */
  readonly onDownloaded: (name: string) => void
}

interface LocalMedias {
  readonly count: number
  readonly files: ReadonlyMap<string, ReferencedMediaFile>
}

const damagedName = ({ name, size }: SyncFile) => `${name} damaged ${size}`

/** Gives the sync access to the database and the media files of this device. */
export class DiarySyncLocalDataController {
  readonly #parts: Parts
  /** Value of `AppDb.writeCount` after the last merge. */
  #writesAtLastMerge = 0
  /**
   * Texts of changed entries in the last created snapshot. Once this snapshot is uploaded, the texts are marked as known to
   * other devices.
   */
  #snapshotTexts: ReturnType<typeof textsChangedSinceShared> = []
  /** Fingerprint of the database, cached until something is written to it. */
  #cachedFingerprint: { readonly db: AppDb; readonly writeCount: number; readonly state: string } | undefined
  #medias: (LocalMedias & { readonly state: string }) | undefined
  /** Total size in bytes of all files that are being downloaded. */
  #downloadingBytes = 0

  constructor(parts: Parts) {
    this.#parts = parts
  }

  getLocalSyncCacheDir = () => this.#parts.paths.localSyncDir()
  getLogDir = () => this.#parts.paths.localLogDir()
  /**
   * Returns the app version. It is read from package.json, because `ThisDeviceFacts` doesn't know the version before the user
   * has accepted the privacy notice.
   */
  getAppVersion = () => packageFacts.version

  /**
   * Returns the files of all media in entries and comments. The result is cached: each sync needs it twice, and there can be
   * 50,000 files.
   */
  async getLocalMedias(): Promise<LocalMedias> {
    const state = await this.#getFingerprint()
    if (this.#medias?.state === state) return this.#medias
    const files = new Map<string, ReferencedMediaFile>()
    let count = 0
    await forEachYielding(referencedMediaFiles(this.#parts.db()), (media) => {
      count++
      const file = this.mediaFile(media.path)
      if (file) files.set(file, media)
    })
    this.#medias = { state, count, files }
    return this.#medias
  }

  /**
   * Returns the full path of the file for a stored media path. Returns undefined for web links and for paths outside the data
   * folder, which can come from other devices.
   */
  mediaFile(path: string): string | undefined {
    const { dataRoot } = this.#parts.folders
    const file = normalize(this.#parts.folders.formatImagePath(path))
    return file.startsWith(dataRoot + sep) ? file : undefined
  }

  /**
   * Throws if the app may not access this file. Must be called before a file is read or written for another device. Unlike
   * `mediaFile`, this method follows symbolic links.
   */
  async assertAllowed(file: string): Promise<void> {
    await this.#parts.allowed.resolve(file)
  }

  /** Runs a download if the disk has enough space for it, otherwise throws. Some space stays free for what the user writes. */
  async downloadIfSpace(size: number, download: () => Promise<void>): Promise<void> {
    const bytes = Math.max(0, size)
    this.#downloadingBytes += bytes
    try {
      await ensureFreeSpace(this.#parts.folders.imageFolder, this.#downloadingBytes)
      await download()
    } finally {
      this.#downloadingBytes -= bytes
    }
  }

  /** Reports a downloaded media file, so that the page can show it. */
  reportDownloaded(file: string): void {
    this.#parts.onDownloaded(basename(file))
  }

  /**
   * Gives a picture of this device a new name. Must be called before its file is replaced by a different picture with the same
   * name. This happens when two devices have imported old diaries whose photos are numbered from 1. All snapshots are merged
   * again, to get the data about the other device's picture.
   */
  resolveNameConflict = (file: string): void => {
    const { size } = statSync(file)
    const db = this.#parts.db()
    db.transaction(() => {
      if (renameConflictingMedia(db, basename(file), size)) clearKnownSnapshots(db)
    })
    // The compressed copy has the old name, too. It would be shown in place of the other picture.
    db.beforeFilesDeleted([file])
  }

  /** Whether a snapshot needs no merge, because it was merged already or is damaged. */
  isKnown = (file: SyncFile) =>
    isKnownSnapshot(this.#parts.db(), file.name) || isKnownSnapshot(this.#parts.db(), damagedName(file))

  /** Marks a snapshot as damaged, so that the next syncs skip it. If its size changes, it counts as a new one. */
  markDamaged(file: SyncFile): void {
    addKnownSnapshot(this.#parts.db(), damagedName(file))
  }

  /**
   * Merges another device's snapshot into the database. `ownPassword` is the password that only this device and a paired one
   * know. If it is given, snapshots without it are rejected.
   */
  async processDatabaseFile(path: string, name: string, log: SyncLog, ownPassword?: string): Promise<void> {
    const { db, archivePassword } = this.#parts
    const options = {
      password: ownPassword ?? archivePassword,
      isPasswordRequired: ownPassword !== undefined,
      log: (line: string) => log.writeRestore(line),
    }
    const noteMerged = () => {
      this.#writesAtLastMerge = db().writeCount
    }
    await mergeSnapshot(path, options, async (other) => {
      await db().merge(other, noteMerged)
      addKnownSnapshot(db(), name)
      noteMerged()
    })
  }

  /** Writes a snapshot of the database to `path`. Returns the fingerprint of its content, which `markUploaded` needs. */
  packDatabase(path: string): Promise<string> {
    this.#snapshotTexts = textsChangedSinceShared(this.#parts.db())
    return this.packForPeer(path)
  }

  /** Writes a snapshot of the database for a paired device, which downloads it directly. No other device receives it. */
  packForPeer(path: string, ownPassword?: string): Promise<string> {
    const { db, allowed, archivePassword } = this.#parts
    const password = ownPassword ?? snapshotPasswordOfAppVersion(this.getAppVersion(), archivePassword)
    return packDatabase(db(), path, { allowed, password })
  }

  /** Records that other devices can now receive the content of a snapshot. Must be called when the snapshot was uploaded. */
  async markUploaded(name: string, state: string): Promise<void> {
    const db = this.#parts.db()
    addKnownSnapshot(db, name, state)
    markTextsShared(db, this.#snapshotTexts)
    if ((await this.#getFingerprint()) === state) this.#parts.onPendingChange(false)
  }

  /** Whether one of the files at the sync location is a snapshot of the database in its current state. */
  async hasCurrentSnapshot(files: readonly SyncFile[]): Promise<boolean> {
    const kept = new Set(snapshotsWithFingerprint(this.#parts.db(), await this.#getFingerprint()))
    return files.some(({ name }) => kept.has(name))
  }

  /** Returns the fingerprint of the database. Starts again if something is written to the database meanwhile. */
  async #getFingerprint(): Promise<string> {
    const db = this.#parts.db()
    const { writeCount } = db
    if (this.#cachedFingerprint?.writeCount === writeCount && this.#cachedFingerprint.db === db)
      return this.#cachedFingerprint.state
    const state = await databaseFingerprint(db)
    if (writeCount !== db.writeCount) return this.#getFingerprint()
    this.#cachedFingerprint = { db, writeCount, state }
    return state
  }

  /**
   * Records that this device has changes to upload. Must be called after a merge from a paired device, whose changes may be in
   * no uploaded snapshot.
   */
  noteDirectMerge(): void {
    this.#parts.onPendingChange(true)
  }

  /**
   * Must be called when something was written to the database. Records that there are changes to upload, unless a merge has
   * written them.
   */
  noteWrites(): void {
    if (this.#parts.db().writeCount !== this.#writesAtLastMerge) this.#parts.onPendingChange(true)
  }
}
