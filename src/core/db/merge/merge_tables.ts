import type { TableStore } from '#core/db/table_store.ts'
import { ownFileSql } from './detect_restored_backup.ts'
import { entryHistoriesSql } from './entry_histories.ts'
import { knownSnapshotsSql } from './known_snapshots.ts'
import { createLastSharedTexts } from './last_shared_texts.ts'

/** Creates the tables that merges need. `merge_diary.ts` describes them. */
export function createMergeTables(db: TableStore): void {
  createLastSharedTexts(db)
  for (const sql of [entryHistoriesSql, knownSnapshotsSql, ownFileSql]) db.run(sql)
}
