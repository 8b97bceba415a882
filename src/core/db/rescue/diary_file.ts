import { reasonOf } from '#common/errors/error_reason.ts'
import { damagedFile } from '#common/settings/damaged_file.ts'
import { AppDb } from '#core/db/app_db.ts'
import { isDamage } from '#core/db/connection.ts'
import { ThisDevice } from '#core/device/this_device.ts'
import { ErrorReports } from '#core/errors/error_reports.ts'
import type { Locator } from '#core/locator.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { rescueFile } from './rescue_file.ts'
import { isLogDamaged } from './take_over_log.ts'

/** The diary's file. One that is damaged gives its place to a new one with all that can be read of it, once in a run. */
export class DiaryFile {
  readonly #locator: Locator
  readonly #path: string
  #rescue: 'not tried' | 'in vain' | 'done' = 'not tried'

  constructor(locator: Locator, path: string) {
    this.#locator = locator
    this.#path = path
  }

  /** `isDamaged`: a statement has met a bad spot, though the file opens. */
  open(isDamaged: boolean): AppDb {
    if (this.#rescue === 'not tried' && (isDamaged || isLogDamaged(this.#path))) this.#tryRescue()
    try {
      return this.#openAsItIs()
    } catch (error) {
      if (this.#rescue === 'done' || !isDamage((error as Error).cause)) throw error
      try {
        this.#rescueAll()
      } catch (failure) {
        // Who makes room for the new file can open the diary then.
        throw reasonOf(failure) === 'errorNoSpace' ? failure : error
      }
      return this.#openAsItIs()
    }
  }

  #openAsItIs(): AppDb {
    return AppDb.open(this.#path, () => this.#locator.get(ThisDevice).setNeedUpdateDb())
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

  #rescueAll(): void {
    const { kept, days } = rescueFile(this.#path)
    this.#rescue = 'done'
    this.#locator.get(KeyValueStore).put(damagedFile, [kept, ...days.map(String)])
  }
}
