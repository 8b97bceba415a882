import type { TableStore } from '#core/db/table_store.ts'
import { ownFileSql } from './detect_restored_backup.ts'
import { entryHistoriesSql } from './entry_histories.ts'
import { knownSnapshotsSql } from './known_snapshots.ts'
import { lastSharedTextsSql, prepareLastSharedTexts } from './last_shared_texts.ts'

export const mergeTablesSql = [lastSharedTextsSql, entryHistoriesSql, knownSnapshotsSql, ownFileSql]

/** Creates the tables that merges need. `merge_diary.ts` describes them. */
export function createMergeTables(db: TableStore): void {
  for (const sql of mergeTablesSql) db.run(sql)
  prepareLastSharedTexts(db)
}
