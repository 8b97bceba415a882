import type { TableStore } from '#core/db/table_store.ts'
import { crdtHistoryTableSql } from './crdt_history_table.ts'
import { fileMarkTableSql } from './detect_restored_backup.ts'
import { knownSnapshotTableSql } from './known_snapshots.ts'
import { lastSharedTextTableSql, trackLastSharedTexts } from './last_shared_texts.ts'

export const bookkeepingTablesSql = [
  lastSharedTextTableSql,
  crdtHistoryTableSql,
  knownSnapshotTableSql,
  fileMarkTableSql,
]

/** Creates the database tables that merges need. `merge_database.ts` describes these tables. */
export function createMergeBookkeepingTables(db: TableStore): void {
  for (const sql of bookkeepingTablesSql) db.run(sql)
  trackLastSharedTexts(db)
}
