import { crc32 } from 'node:zlib'
import type { DiaryPieceData } from '#common/tables/diary_piece.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'
import type { SqlValue } from '#core/db/connection.ts'
import type { NewRows } from '#core/db/new_rows.ts'

/** The id of an entry, when it was last changed in the diary from which it came, and what stands for its words. */
export type Change = readonly [id: string, time: number, words: number]

export const textChecksum = (event: string): number => crc32(event)

/**
 * An import counts as a change, so that other devices hear of it, and is later than all of those that it brings. What was
 * written elsewhere between an export and its import, and comes with the next one, would pass for older than what it
 * replaces. So each import notes how old its entries were, and which words it brought.
 */
export class ImportedChanges {
  readonly #db: AppDb
  /** By the imports, whose time their entries bear until somebody changes them. */
  readonly #known = new Map<Millis, ReadonlyMap<string, number>>()
  #words: ReadonlySet<string> | undefined
  #shared: ReadonlySet<Millis> | undefined

  constructor(db: AppDb) {
    this.#db = db
    db.run('CREATE TABLE IF NOT EXISTS diary_imported (update_time INTEGER NOT NULL, changes TEXT NOT NULL)')
  }

  note(updateTime: Millis, changes: readonly Change[], rows: Pick<NewRows, 'run'> = this.#db): void {
    if (changes.length === 0) return
    rows.run('INSERT INTO diary_imported VALUES (?, ?)', updateTime, JSON.stringify(changes))
  }

  /**
   * Whether an entry has come in with earlier words than these, and nobody has touched it since, on any device. Of diaries
   * that don't tell when they were written the last import counts.
   */
  isStillEarlier({ id, updateTime }: DiaryPieceData, changeTime: number = Number.POSITIVE_INFINITY): boolean {
    const known = this.#known.get(updateTime) ?? this.#read(updateTime)
    return changeTime > (known.get(id) ?? Number.POSITIVE_INFINITY)
  }

  /**
   * Whether an entry that came in says something now that no import has brought. What an older version or another device
   * has taken in was never noted here: `bearsImport` says that such an entry had the time of its import, as all others of
   * it, until somebody changed it.
   */
  hasOwnWords({ id, event, updateTime }: DiaryPieceData, bearsImport: boolean): boolean {
    this.#words ??= new Set(this.#noted('').flatMap(([id, , words]) => [id, `${id} ${words}`]))
    if (this.#words.has(id)) return !this.#words.has(`${id} ${textChecksum(event)}`)
    return bearsImport && !this.#timesOfMany().has(updateTime)
  }

  #timesOfMany(): ReadonlySet<Millis> {
    this.#shared ??= new Set(
      this.#db
        .all<{ time: Millis }>(
          'SELECT update_time AS time FROM vomo_diary_piece GROUP BY update_time HAVING count(*) > 1',
        )
        .map(({ time }) => time),
    )
    return this.#shared
  }

  #read(updateTime: Millis): ReadonlyMap<string, number> {
    const known = new Map(this.#noted('WHERE update_time = ?', updateTime).map(([id, time]) => [id, time]))
    this.#known.set(updateTime, known)
    return known
  }

  #noted(which: string, ...values: SqlValue[]): Change[] {
    const rows = this.#db.all<{ changes: string }>(
      `SELECT changes FROM diary_imported ${which} ORDER BY rowid`,
      ...values,
    )
    return rows.flatMap(({ changes }) => JSON.parse(changes) as Change[])
  }
}
