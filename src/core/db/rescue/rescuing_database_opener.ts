import { existsSync, readdirSync, readFileSync, rmSync, statSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { classifyError } from '#common/errors/error_reason.ts'
import { damagedDatabaseKey, startedEmptyMark } from '#common/settings/damaged_database_notice.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { AppDb } from '#core/db/app_db.ts'
import { isCorruptionError } from '#core/db/connection.ts'
import { ErrorLog } from '#core/errors/error_log.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { checkDatabaseIdentity } from './check_database_identity.ts'
import { NothingToRescue, preserveDamagedFile, rescueDatabase } from './rescue_database.ts'
import { ReservedDiskSpace } from './reserved_disk_space.ts'
import { backUpBeforeWalRecovery } from './wal_recovery_backup.ts'

const retryDelay = 10_000

/** Whether the content of the database file is the cause of the error, not the disk, another program or a bug. */
function isUnreadable(failure: unknown): boolean {
  const { code } = ((failure as Error).cause ?? failure) as { code?: string }
  return failure instanceof NothingToRescue || code === 'SQLITE_ERROR' || isCorruptionError({ code })
}

/** SQLite refuses to write if the format version at byte 18 is above 2. It never is in an undamaged file. */
const isReadOnlyByDamage = (failure: unknown, path: string): boolean =>
  (failure as { code?: unknown }).code === 'SQLITE_READONLY' && readFileSync(path).readUInt8(18) > 2

/**
 * Opens the database file. If it is damaged, lost or replaced by another one, this creates a new file with the data of the
 * daily copy and all that can be read from the damaged file. Damage is repaired only once while the app runs.
 */
export class RescuingDatabaseOpener {
  readonly #locator: ServiceLocator
  readonly #path: string
  readonly #copy: string
  readonly #reservedSpace: ReservedDiskSpace
  #rescue: 'not tried' | 'in vain' | 'done' = 'not tried'

  constructor(locator: ServiceLocator, path: string, copy: string) {
    this.#locator = locator
    this.#path = path
    this.#copy = copy
    this.#reservedSpace = new ReservedDiskSpace(join(dirname(copy), 'reserve'))
  }

  /** Opens the database. `isDamaged` means that an SQL statement has found damage, although the file can be opened. */
  open(isDamaged: boolean): AppDb {
    if (!isDamaged) this.#restoreIfLost()
    else if (this.#rescue === 'not tried') this.#tryRescue()
    backUpBeforeWalRecovery(this.#path)
    try {
      return this.#openFile()
    } catch (error) {
      const cause = (error as Error).cause ?? error
      const isDamaged = isCorruptionError(cause) || isReadOnlyByDamage(cause, this.#path)
      if (this.#rescue === 'done' || !isDamaged) throw error
      try {
        this.#rescueAll()
        return this.#openFile()
      } catch (failure) {
        // Restoring the database may succeed later, for example when the disk has free space again. So don't start an empty
        // diary now.
        if (!isUnreadable(failure)) throw failure
        this.#startEmptyDiary()
        return this.#openFile()
      }
    }
  }

  #openFile(): AppDb {
    // Earlier app versions use the same settings key `needUpdateDb`.
    const onUpgraded = () => this.#locator.get(KeyValueStore).put('needUpdateDb', true)
    const open = () => AppDb.open(this.#path, onUpgraded)
    try {
      const db = open()
      if (!(db.hasExclusiveLock && this.#reservedSpace.release())) return db
      db.close()
    } catch (error) {
      if (!(classifyError(error) === 'errorNoSpace' && this.#reservedSpace.release())) throw error
    }
    return open()
  }

  /**
   * Resolves when the disk has free space again. Part of this space is then reserved for the next time that the disk is full.
   */
  async whenSpaceAvailable(): Promise<void> {
    while (!this.#reservedSpace.reserve())
      await new Promise((resolve) => setTimeout(resolve, retryDelay).unref())
  }

  /** Releases the reserved disk space after a write has failed, so that the next try can succeed. */
  releaseReservedSpace(): void {
    if (this.#reservedSpace.release()) void this.whenSpaceAvailable()
  }

  /**
   * Restores the database if it is missing, empty or replaced by another file. Throws if existing data can't be restored,
   * because an empty database would look to the user like a new diary.
   */
  #restoreIfLost(): void {
    const found = checkDatabaseIdentity(this.#path, this.#copy)
    if (found === 'the diary') return
    if (existsSync(this.#copy)) this.#rescueAll(found === 'something else')
    else if (found === 'something else') this.#startEmptyDiary()
    else if (this.#hasPhotos()) this.#notifyUser('')
  }

  /**
   * Keeps the unusable database file under another name, and starts an empty diary. Only for the case that there is neither a
   * usable file nor a usable copy.
   */
  #startEmptyDiary(): void {
    const kept = preserveDamagedFile(this.#path)
    for (const ending of ['', '-shm']) rmSync(this.#path + ending, { force: true })
    // The integrity check after the start may still report the damage of the old file. Unless the rescue counts as done, the
    // new file would be rescued too, and the user wouldn't be told where the old one is.
    this.#rescue = 'done'
    this.#locator.get(KeyValueStore).put(damagedDatabaseKey, [kept, startedEmptyMark])
  }

  /** Whether there are photos. Photos without a database show that there was a diary before. */
  #hasPhotos(): boolean {
    const images = join(dirname(this.#path), 'image')
    return existsSync(images) && readdirSync(images, { withFileTypes: true }).some((found) => found.isFile())
  }

  #tryRescue(): void {
    this.#rescue = 'in vain'
    try {
      this.#rescueAll()
    } catch (error) {
      // Repairing the database can fail, for example on a full disk. Then the damaged file stays in use, and only SQL
      // statements that read its damaged part fail.
      this.#locator.get(ErrorLog).report(error, (error as Error).stack)
    }
  }

  #rescueAll(isOther = false): void {
    const { kept, days } = rescueDatabase(this.#path, this.#copy, isOther)
    this.#rescue = 'done'
    this.#notifyUser(kept, days)
  }

  #notifyUser(kept: string, days: readonly CalendarDay[] = []): void {
    const copied = statSync(this.#copy, { throwIfNoEntry: false })?.mtimeMs
    const time = copied === undefined ? '' : String(Math.floor(copied))
    this.#locator.get(KeyValueStore).put(damagedDatabaseKey, [kept, time, ...days.map(String)])
  }
}
