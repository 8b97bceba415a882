import type { TableStore } from '#core/db/table_store.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import { lastWriteWinsTables } from './last_write_wins_tables.ts'

/**
 * Table with the names of sync snapshots whose content is already in this database. The list is stored in the database itself,
 * so a restored backup knows exactly the snapshots that it contains. For snapshots from this device, `state` is the fingerprint
 * of the database at that time.
 */
export const knownSnapshotTableSql =
  'CREATE TABLE IF NOT EXISTS diary_known_snapshot (name TEXT NOT NULL PRIMARY KEY, state TEXT)'

const tablesWithTime = [
  ...lastWriteWinsTables.map(({ sqlName }) => [sqlName, 'update_time'] as const),
  ['vomo_diary_piece_tag_rel', 'create_time + tag_deleted_time + diary_deleted_time'] as const,
]

/**
 * Returns a fingerprint of the database. It differs after every change that a merge would copy to another device, because all
 * of these changes increase a stored time.
 */
export async function databaseFingerprint(db: TableStore): Promise<string> {
  const states: string[] = []
  await forEachYielding(tablesWithTime, ([table, time]) => {
    const state = `SELECT count(*) || '/' || ifnull(sum((${time}) & 0xffffffff), 0) AS state FROM ${table}`
    states.push(db.get<{ state: string }>(state)?.state ?? '')
  })
  return states.join(' ')
}

/**
 * Maximum number of snapshot names that are stored. No sync location keeps more snapshots. A snapshot whose name was dropped is
 * merged again, which does no harm.
 */
const maxNames = 500

export function addKnownSnapshot(db: TableStore, name: string, state: string | null = null): void {
  db.run('INSERT OR REPLACE INTO diary_known_snapshot VALUES (?, ?)', name, state)
  db.run('DELETE FROM diary_known_snapshot WHERE rowid <= last_insert_rowid() - ?', maxNames)
}

export const isKnownSnapshot = (db: TableStore, name: string): boolean =>
  db.get('SELECT 1 FROM diary_known_snapshot WHERE name = ?', name) !== undefined

export const snapshotsWithFingerprint = (db: TableStore, state: string): readonly string[] =>
  db
    .all<{ name: string }>('SELECT name FROM diary_known_snapshot WHERE state = ?', state)
    .map(({ name }) => name)

/** Makes the next sync merge all snapshots again. Call this when data is missing here, since any snapshot may contain it. */
export function clearKnownSnapshots(db: TableStore): void {
  db.run('DELETE FROM diary_known_snapshot')
}
