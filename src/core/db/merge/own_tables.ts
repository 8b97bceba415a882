import type { TableStore } from '#core/db/table_store.ts'
import { entryHistoriesSql } from './entry_histories.ts'
import { knownSnapshotsSql } from './known_snapshots.ts'
import { noteKnownTexts } from './known_texts.ts'
import { ownFileSql } from './notice_copy.ts'

/** Gives a file the tables by which merges remember; the map at the head of `merge_diary.ts` says what. */
export function makeOwnTables(db: TableStore): void {
  noteKnownTexts(db)
  for (const sql of [entryHistoriesSql, knownSnapshotsSql, ownFileSql]) db.run(sql)
}
