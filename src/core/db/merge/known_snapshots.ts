import type { TableStore } from '#core/db/table_store.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import { lastWriteWinsTables } from './last_write_wins_tables.ts'

/**
 * The snapshots whose content is in the diary, by their names. They stand in its own file, so that an older copy of the
 * diary knows as many as it has. Those that were made of this diary tell its state then.
 */
export const knownSnapshotsSql =
  'CREATE TABLE IF NOT EXISTS diary_known_snapshot (name TEXT NOT NULL PRIMARY KEY, state TEXT)'

const times = [
  ...lastWriteWinsTables.map(({ sqlName }) => [sqlName, 'update_time'] as const),
  ['vomo_diary_piece_tag_rel', 'create_time + tag_deleted_time + diary_deleted_time'] as const,
]

/** Another text after every change that other devices would take over: all of those move a time on. */
export async function databaseFingerprint(db: TableStore): Promise<string> {
  const states: string[] = []
  await forEachYielding(times, ([table, time]) => {
    const state = `SELECT count(*) || '/' || ifnull(sum((${time}) & 0xffffffff), 0) AS state FROM ${table}`
    states.push(db.get<{ state: string }>(state)?.state ?? '')
  })
  return states.join(' ')
}

/** More than any place keeps. A forgotten snapshot is merged once more. */
const mostNames = 500

export function noteSnapshot(db: TableStore, name: string, state: string | null = null): void {
  db.run('INSERT OR REPLACE INTO diary_known_snapshot VALUES (?, ?)', name, state)
  db.run('DELETE FROM diary_known_snapshot WHERE rowid <= last_insert_rowid() - ?', mostNames)
}

export const knowsSnapshot = (db: TableStore, name: string): boolean =>
  db.get('SELECT 1 FROM diary_known_snapshot WHERE name = ?', name) !== undefined

export const snapshotsOf = (db: TableStore, state: string): readonly string[] =>
  db
    .all<{ name: string }>('SELECT name FROM diary_known_snapshot WHERE state = ?', state)
    .map(({ name }) => name)

/** Any of them may have what is missing. */
export function forgetSnapshots(db: TableStore): void {
  db.run('DELETE FROM diary_known_snapshot')
}
