import { existsSync, readdirSync, rmSync, statSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { reasonOf } from '#common/errors/error_reason.ts'
import { begunAnew, damagedFileKey } from '#common/settings/damaged_file.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { AppDb } from '#core/db/app_db.ts'
import { isCorruptionError } from '#core/db/connection.ts'
import { ErrorReports } from '#core/errors/error_reports.ts'
import type { Locator } from '#core/locator.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { identifyDatabaseFile } from './identify_database_file.ts'
import { makePreWalBackup } from './pre_wal_backup.ts'
import { NothingToRescue, preserveDamagedFile, rescueFile } from './rescue_file.ts'
import { ReservedSpace } from './reserved_space.ts'

const nextLook = 10_000

/** What stands in the file is to blame, and not the disk, another program or a fault of ours. */
function isUnreadable(failure: unknown): boolean {
  const { code } = ((failure as Error).cause ?? failure) as { code?: string }
  return failure instanceof NothingToRescue || code === 'SQLITE_ERROR' || isCorruptionError({ code })
}

/**
 * The diary's file. When it is damaged, lost or exchanged, it gives its place to a new one, with all that its daily copy has
 * and all that can be read of it; for damage it does so once in a run.
 */
export class DiaryFile {
  readonly #locator: Locator
  readonly #path: string
  readonly #copy: string
  readonly #reserve: ReservedSpace
  #rescue: 'not tried' | 'in vain' | 'done' = 'not tried'

  constructor(locator: Locator, path: string, copy: string) {
    this.#locator = locator
    this.#path = path
    this.#copy = copy
    this.#reserve = new ReservedSpace(join(dirname(copy), 'reserve'))
  }

  /** `isDamaged`: a statement has met a bad spot, though the file opens. */
  open(isDamaged: boolean): AppDb {
    if (!isDamaged) this.#bringBack()
    else if (this.#rescue === 'not tried') this.#tryRescue()
    makePreWalBackup(this.#path)
    try {
      return this.#openAsItIs()
    } catch (error) {
      if (this.#rescue === 'done' || !isCorruptionError((error as Error).cause)) throw error
      try {
        this.#rescueAll()
        return this.#openAsItIs()
      } catch (failure) {
        // With room made for the new file, say, the diary opens again.
        if (!isUnreadable(failure)) throw failure
        this.#beginAnew()
        return this.#openAsItIs()
      }
    }
  }

  #openAsItIs(): AppDb {
    // Earlier versions note an upgrade there, too.
    const noteUpgrade = () => this.#locator.get(KeyValueStore).put('needUpdateDb', true)
    const open = () => AppDb.open(this.#path, noteUpgrade)
    try {
      const db = open()
      if (!(db.isAlone && this.#reserve.giveUp())) return db
      db.close()
    } catch (error) {
      if (!(reasonOf(error) === 'errorNoSpace' && this.#reserve.giveUp())) throw error
    }
    return open()
  }

  /** Resolves when the disk has room again, some of which is then kept for the next time. */
  async untilRoom(): Promise<void> {
    while (!this.#reserve.keep()) await new Promise((resolve) => setTimeout(resolve, nextLook).unref())
  }

  /** Nothing could be written. The next try can be. */
  giveRoom(): void {
    if (this.#reserve.giveUp()) void this.untilRoom()
  }

  /** What can't be brought back must not look like a new diary, so a failure is the answer then. */
  #bringBack(): void {
    const found = identifyDatabaseFile(this.#path, this.#copy)
    if (found === 'the diary') return
    if (existsSync(this.#copy)) this.#rescueAll(found === 'something else')
    else if (found === 'something else') this.#beginAnew()
    else if (this.#hasPhotos()) this.#tell('')
  }

  /** Nothing of the diary can be read, neither in its file nor in a copy. */
  #beginAnew(): void {
    const kept = preserveDamagedFile(this.#path)
    for (const ending of ['', '-shm']) rmSync(this.#path + ending, { force: true })
    this.#locator.get(KeyValueStore).put(damagedFileKey, [kept, begunAnew])
  }

  /** Then there was a diary, too. */
  #hasPhotos(): boolean {
    const images = join(dirname(this.#path), 'image')
    return existsSync(images) && readdirSync(images, { withFileTypes: true }).some((found) => found.isFile())
  }

  #tryRescue(): void {
    this.#rescue = 'in vain'
    try {
      this.#rescueAll()
    } catch (error) {
      // A full disk, for one. What doesn't come by the bad spot goes on as before.
      this.#locator.get(ErrorReports).report(error, (error as Error).stack)
    }
  }

  #rescueAll(isOther = false): void {
    const { kept, days } = rescueFile(this.#path, this.#copy, isOther)
    this.#rescue = 'done'
    this.#tell(kept, days)
  }

  #tell(kept: string, days: readonly DayMs[] = []): void {
    const copied = statSync(this.#copy, { throwIfNoEntry: false })?.mtimeMs
    const time = copied === undefined ? '' : String(Math.floor(copied))
    this.#locator.get(KeyValueStore).put(damagedFileKey, [kept, time, ...days.map(String)])
  }
}
