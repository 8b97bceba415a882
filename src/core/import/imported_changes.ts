import { crc32 } from 'node:zlib'
import type { DiaryPieceData } from '#common/tables/entry_table.ts'
import type { Instant } from '#common/time/instant.ts'
import type { AppDb } from '#core/db/app_db.ts'
import type { SqlValue } from '#core/db/connection.ts'
import type { RowsForBulkInsert } from '#core/db/rows_for_bulk_insert.ts'

/** Id of an imported entry, the time of its last change in the other app, and the checksum of its text. */
export type ImportedChange = readonly [id: string, time: number, checksum: number]

export const textChecksum = (event: string): number => crc32(event)

/**
 * Records for each import when its entries were last changed in the other app, and which texts they had.
 *
 * An imported entry counts as changed by the import, so that other devices receive it. This makes it look newer than it is. If
 * its text was changed in the other app after the export but before the import, the next export would seem to bring an older
 * text. The recorded times show which text is really newer.
 */
export class ImportedChanges {
  readonly #db: AppDb
  /**
   * Recorded change times by entry id, for each import. The key is the time of the import, which is also the `updateTime` of
   * its entries until they are changed.
   */
  readonly #changeTimes = new Map<Instant, ReadonlyMap<string, number>>()
  #texts: ReadonlySet<string> | undefined
  #sharedUpdateTimes: ReadonlySet<Instant> | undefined

  constructor(db: AppDb) {
    this.#db = db
    db.run('CREATE TABLE IF NOT EXISTS diary_imported (update_time INTEGER NOT NULL, changes TEXT NOT NULL)')
  }

  record(
    updateTime: Instant,
    changes: readonly ImportedChange[],
    rows: Pick<RowsForBulkInsert, 'run'> = this.#db,
  ): void {
    if (changes.length === 0) return
    rows.run('INSERT INTO diary_imported VALUES (?, ?)', updateTime, JSON.stringify(changes))
  }

  /**
   * Whether the diary still has an earlier text of an imported entry: it comes from an earlier import and hasn't been changed
   * since on any device. If the other app has no change times, the later import has the newer text.
   */
  isStillEarlier({ id, updateTime }: DiaryPieceData, changeTime: number = Number.POSITIVE_INFINITY): boolean {
    const known = this.#changeTimes.get(updateTime) ?? this.#read(updateTime)
    return changeTime > (known.get(id) ?? Number.POSITIVE_INFINITY)
  }

  /**
   * Whether the text of an imported entry was changed in the diary, so that it doesn't come from an import. Imports by an
   * earlier app version or another device aren't recorded in this database. If `hasTimeOfImport` is true, such an import gave
   * all its entries the same `updateTime`, so an entry whose `updateTime` is unique was changed later.
   */
  hasLocalText({ id, event, updateTime }: DiaryPieceData, hasTimeOfImport: boolean): boolean {
    this.#texts ??= new Set(this.#readRecords('').flatMap(([id, , checksum]) => [id, `${id} ${checksum}`]))
    if (this.#texts.has(id)) return !this.#texts.has(`${id} ${textChecksum(event)}`)
    return hasTimeOfImport && !this.#findSharedUpdateTimes().has(updateTime)
  }

  #findSharedUpdateTimes(): ReadonlySet<Instant> {
    this.#sharedUpdateTimes ??= new Set(
      this.#db
        .all<{ time: Instant }>(
          'SELECT update_time AS time FROM vomo_diary_piece GROUP BY update_time HAVING count(*) > 1',
        )
        .map(({ time }) => time),
    )
    return this.#sharedUpdateTimes
  }

  #read(updateTime: Instant): ReadonlyMap<string, number> {
    const known = new Map(
      this.#readRecords('WHERE update_time = ?', updateTime).map(([id, time]) => [id, time]),
    )
    this.#changeTimes.set(updateTime, known)
    return known
  }

  #readRecords(condition: string, ...values: SqlValue[]): ImportedChange[] {
    const rows = this.#db.all<{ changes: string }>(
      `SELECT changes FROM diary_imported ${condition} ORDER BY rowid`,
      ...values,
    )
    return rows.flatMap(({ changes }) => JSON.parse(changes) as ImportedChange[])
  }
}
