/*
 * Gathers the SQL of four tables in one list, which can also be used by itself. Creating them runs
 * the list in order, and `trackLastSharedTexts` is called once all four statements have succeeded.
 */
import type { TableStore } from '#core/db/table_store.ts'
import { fileMarkTableSql } from './detect_restored_backup.ts'
import { knownSnapshotTableSql } from './known_snapshots.ts'
import { lastSharedTextTableSql, trackLastSharedTexts } from './last_shared_texts.ts'
import { textHistoryTableSql } from './text_history_table.ts'

export const mergeMetadataTablesSql = [
  lastSharedTextTableSql,
  textHistoryTableSql,
  knownSnapshotTableSql,
  fileMarkTableSql,
]

/** Creates the database tables that merges need. `merge_database.ts` describes these tables. */
export function createMergeMetadataTables(db: TableStore): void {
  for (const sql of mergeMetadataTablesSql) db.run(sql)
  trackLastSharedTexts(db)
}
