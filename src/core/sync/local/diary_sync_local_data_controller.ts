import { statSync } from 'node:fs'
import { basename, normalize, sep } from 'node:path'
import type { SyncFile } from '#common/records/sync/sync_file.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { renameMedia } from '#core/db/media/rename_media.ts'
import {
  databaseFingerprint,
  forgetSnapshots,
  knowsSnapshot,
  noteSnapshot,
  snapshotsOf,
} from '#core/db/merge/known_snapshots.ts'
import { changedTexts, markTextsShared } from '#core/db/merge/last_shared_texts.ts'
import type { ThisDevice } from '#core/device/this_device.ts'
import type { AllowedPaths } from '#core/files/allowed_paths.ts'
import { ensureFreeSpace } from '#core/files/free_space.ts'
import type { PathHelper } from '#core/files/path_helper.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import { localMedias, type StoredMedia } from '#core/sync/files/local_medias.ts'
import type { SyncLog } from '#core/sync/log/sync_log.ts'
import { mergeSnapshot } from '#core/sync/snapshot/merge_snapshot.ts'
import { packDatabase } from '#core/sync/snapshot/pack_database.ts'
import { snapshotPassword } from '#core/sync/snapshot/snapshot_password.ts'
import packageFacts from '../../../../package.json'

interface Parts {
  readonly db: () => AppDb
  readonly thisDevice: ThisDevice
  readonly paths: PathHelper
  readonly allowed: AllowedPaths
  readonly archivePassword: string
  /** Hears whether something is written here that is in no snapshot elsewhere. */
  readonly tellWaiting: (isWaiting: boolean) => void
  /** Hears of each of the diary's files that has come, by its name. */
  readonly tellArrived: (name: string) => void
}

export interface LocalMedias {
  readonly count: number
  readonly files: ReadonlyMap<string, StoredMedia>
}

const damagedName = ({ name, size }: SyncFile) => `${name} damaged ${size}`

/** What the sync sees of this device's diary. */
export class DiarySyncLocalDataController {
  readonly #parts: Parts
  /** How much had been written when the last snapshot was merged. */
  #merged = 0
  /** In the snapshot that was packed last. */
  #packed: ReturnType<typeof changedTexts> = []
  /** The state that the diary had when so much was written. */
  #known: { readonly db: AppDb; readonly writes: number; readonly state: string } | undefined
  #medias: (LocalMedias & { readonly state: string }) | undefined
  /** In bytes: several files come at once. */
  #arriving = 0

  constructor(parts: Parts) {
    this.#parts = parts
  }

  getLocalSyncCacheDir = () => this.#parts.paths.localSyncDir()
  getLogDir = () => this.#parts.paths.localLogDir()
  /** Known at all times; what the app helper says of the device waits for the person's consent. */
  getAppVersion = () => packageFacts.version

  /**
   * The files of all media that entries and comments show, each with what the diary has stored. Every run asks for them
   * twice, and there can be fifty thousand.
   */
  async getLocalMedias(): Promise<LocalMedias> {
    const state = await this.#state()
    if (this.#medias?.state === state) return this.#medias
    const files = new Map<string, StoredMedia>()
    let count = 0
    await forEachYielding(localMedias(this.#parts.db()), (media) => {
      count++
      const file = this.mediaFile(media.path)
      if (file) files.set(file, media)
    })
    this.#medias = { state, count, files }
    return this.#medias
  }

  /** The file of a stored path; none for the web, and none outside the diary: rows come from other devices too. */
  mediaFile(path: string): string | undefined {
    const { dataRoot } = this.#parts.thisDevice
    const file = normalize(this.#parts.thisDevice.formatImagePath(path))
    return file.startsWith(dataRoot + sep) ? file : undefined
  }

  /** Before a file is read or written for another device. Links are followed, which `mediaFile` has no time for. */
  async mustBeOwn(file: string): Promise<void> {
    await this.#parts.allowed.resolve(file)
  }

  /** Another device may have more photos than fit here. They leave room for what the person writes. */
  async fetchWhereRoomIs(size: number, fetchIt: () => Promise<void>): Promise<void> {
    const bytes = Math.max(0, size)
    this.#arriving += bytes
    try {
      await ensureFreeSpace(this.#parts.thisDevice.imageFolder, this.#arriving)
      await fetchIt()
    } finally {
      this.#arriving -= bytes
    }
  }

  /** Whoever looks at its place sees it from now on. */
  noteArrived(file: string): void {
    this.#parts.tellArrived(basename(file))
  }

  /**
   * The place has another picture under the name of one that is whole here: two devices have each taken in an old diary
   * that counts its photos from 1. Ours goes on under a name of its own, and what the other device says of its picture is
   * heard again.
   */
  keepOther = (file: string): void => {
    const found = statSync(file, { throwIfNoEntry: false })
    if (found && renameMedia(this.#parts.db(), basename(file), found.size)) forgetSnapshots(this.#parts.db())
  }

  /** Whether a snapshot's content is in the diary, or will never be. */
  knows = (file: SyncFile) =>
    knowsSnapshot(this.#parts.db(), file.name) || knowsSnapshot(this.#parts.db(), damagedName(file))

  /** The person has heard of it, and nobody may be left to write it anew. Should it grow, it is another one. */
  noteDamaged(file: SyncFile): void {
    noteSnapshot(this.#parts.db(), damagedName(file))
  }

  /** Merges another device's snapshot into the diary. The password is that of all diaries, unless the place has one. */
  async processDatabaseFile(
    path: string,
    name: string,
    log: SyncLog,
    password = this.#parts.archivePassword,
  ): Promise<void> {
    const { db } = this.#parts
    const noteMerged = () => {
      this.#merged = db().writes
    }
    await mergeSnapshot(path, { password, log: (line) => log.writeRestore(line) }, async (other) => {
      await db().merge(other, noteMerged)
      noteSnapshot(db(), name)
      noteMerged()
    })
  }

  /** Writes a snapshot of the diary, and answers which state it holds, for `noteKept`. */
  packDatabase(path: string): Promise<string> {
    this.#packed = changedTexts(this.#parts.db())
    return this.packForPeer(path)
  }

  /** The same for a device that takes it at once: no place keeps it for others. */
  packForPeer(path: string, ownPassword?: string): Promise<string> {
    const { db, allowed, archivePassword } = this.#parts
    const password = ownPassword ?? snapshotPassword(this.getAppVersion(), archivePassword)
    return packDatabase(db(), path, { allowed, password })
  }

  /** A snapshot has arrived at the place. */
  async noteKept(name: string, state: string): Promise<void> {
    const db = this.#parts.db()
    noteSnapshot(db, name, state)
    markTextsShared(db, this.#packed)
    if ((await this.#state()) === state) this.#parts.tellWaiting(false)
  }

  /** Whether one of the files is a snapshot of the diary as it is now. */
  async isKeptAmong(files: readonly SyncFile[]): Promise<boolean> {
    const kept = new Set(snapshotsOf(this.#parts.db(), await this.#state()))
    return files.some(({ name }) => kept.has(name))
  }

  /** Nothing may be written while it is made out. */
  async #state(): Promise<string> {
    const db = this.#parts.db()
    const { writes } = db
    if (this.#known?.writes === writes && this.#known.db === db) return this.#known.state
    const state = await databaseFingerprint(db)
    if (writes !== db.writes) return this.#state()
    this.#known = { db, writes, state }
    return state
  }

  /** What came straight from another device may be in no snapshot elsewhere. */
  noteDirectMerge(): void {
    this.#parts.tellWaiting(true)
  }

  /** The diary was written, by a person or by a merge. */
  noteWrites(): void {
    if (this.#parts.db().writes !== this.#merged) this.#parts.tellWaiting(true)
  }
}
