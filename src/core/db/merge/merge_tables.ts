import type { TableStore } from '#core/db/table_store.ts'
import { ownFileSql } from './detect_restored_backup.ts'
import { entryHistoriesSql } from './entry_histories.ts'
import { knownSnapshotsSql } from './known_snapshots.ts'
import { createLastSharedTexts } from './last_shared_texts.ts'

/** Gives a file the tables by which merges remember; the map at the head of `merge_diary.ts` says what. */
export function createMergeTables(db: TableStore): void {
  createLastSharedTexts(db)
  for (const sql of [entryHistoriesSql, knownSnapshotsSql, ownFileSql]) db.run(sql)
}
