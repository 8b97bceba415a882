import { setImmediate as nextTurn } from 'node:timers/promises'
import { chunk } from '#common/collections/chunk.ts'
import type { Instant } from '#common/time/instant.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import { comparableTexts } from './comparable_text_sql.ts'
import { CrdtTextHistory } from './crdt_text_history.ts'
import type { EntryProperties } from './entry_properties.ts'
import { type EntrySelection, markTextsShared, neverSharedTexts } from './last_shared_texts.ts'

/**
 * Table with the edit histories of entries and comments that were changed after other devices could receive them. `update_time`
 * is the time of the last change in the history.
 */
export const crdtHistoryTableSql = `
  CREATE TABLE IF NOT EXISTS diary_entry_history (
    id TEXT NOT NULL PRIMARY KEY, history BLOB NOT NULL, update_time INTEGER NOT NULL)`

interface StoredHistory {
  readonly id: string
  readonly history: Uint8Array
  readonly time: Instant
}

export function storeCrdtHistory(db: TableStore, { id, history, time }: StoredHistory): void {
  db.run('INSERT OR REPLACE INTO diary_entry_history VALUES (?, ?, ?)', id, history, time)
}

interface UnrecordedEdit {
  readonly id: string
  readonly event: string
  readonly time: Instant
  readonly facts: string
  readonly known: string | null
  readonly knownFacts: string | null
  readonly history: Uint8Array | null
}

/**
 * Finds entries and comments with edits that aren't in their edit history yet. Compares the texts, because older app versions
 * change rows without recording the edits.
 */
const findUnrecordedEdits = (db: TableStore, selection: EntrySelection): readonly UnrecordedEdit[] =>
  comparableTexts.flatMap(({ table, textSql, propertiesSql }) =>
    db.all<UnrecordedEdit>(
      `SELECT id, ${textSql('now')} AS event, now.update_time AS time, ${propertiesSql('now')} AS facts,
         known.event AS known, known.facts AS knownFacts, history
       FROM (${selection.ids}) JOIN ${table.sqlName} AS now USING (id)
       LEFT JOIN diary_known_text AS known USING (id) LEFT JOIN diary_entry_history AS own USING (id)
       WHERE (known.update_time IS NOT 0 OR known.event <> '') AND own.update_time IS NOT now.update_time
         AND (history IS NOT NULL OR ${textSql('now')} <> known.event OR ${propertiesSql('now')} <> known.facts)`,
      ...selection.values,
    ),
  )

const attachedEntries: EntrySelection = {
  ids: 'SELECT id FROM batch.vomo_diary_piece UNION ALL SELECT id FROM batch.vomo_diary_comment',
  values: [],
}

/**
 * Updates the edit histories of our entries before a merge. Returns the ids of entries that the other device has, although this
 * device never shared them. This means that both databases come from the same backup.
 */
export function recordEditsBeforeMerge(db: TableStore): ReadonlySet<string> {
  const newlyShared = neverSharedTexts(db, attachedEntries)
  storeAll(db, newlyShared, findUnrecordedEdits(db, attachedEntries).map(recordEdit))
  return new Set(newlyShared.map(({ id }) => id))
}

/**
 * Writes all edits so far into the edit histories, so that later edits are separate changes. This is needed because the
 * database may be copied and then edited in two places.
 */
export function recordAllEdits(db: TableStore): void {
  const changes = findUnrecordedEdits(db, {
    ids: "SELECT id FROM diary_known_text WHERE update_time <> 0 OR event <> ''",
    values: [],
  })
  for (const entry of changes) storeCrdtHistory(db, recordEdit(entry))
}

const textsPerBatch = 100

/**
 * Updates all edit histories in `copy`, a snapshot for other devices. The open database (`diary`) gets exactly the same
 * histories, although the user may have changed entries since the snapshot was made.
 */
export async function recordEditsInSnapshot(copy: TableStore, diary: TableStore): Promise<void> {
  const all = copy.all<{ id: string }>(
    'SELECT id FROM diary_known_text UNION SELECT id FROM diary_entry_history',
  )
  for (const some of chunk(all, textsPerBatch)) {
    const selection = {
      ids: 'SELECT value AS id FROM json_each(?)',
      values: [JSON.stringify(some.map(({ id }) => id))],
    }
    const histories: StoredHistory[] = []
    await forEachYielding(findUnrecordedEdits(copy, selection), (entry) => histories.push(recordEdit(entry)))
    const newlyShared = neverSharedTexts(copy, selection)
    for (const db of new Set([copy, diary])) storeAll(db, newlyShared, histories)
    await nextTurn()
  }
}

function recordEdit({ id, event, time, history, ...texts }: UnrecordedEdit): StoredHistory {
  const [facts = {}, known = {}] = [texts.facts, texts.knownFacts ?? '{}'].map(
    (text): EntryProperties => JSON.parse(text),
  )
  const opened = CrdtTextHistory.open(history, texts.known ?? event)
  return { id, time, history: opened.record(event, facts, known, time).encoded }
}

function storeAll(
  db: TableStore,
  newlyShared: ReturnType<typeof neverSharedTexts>,
  histories: readonly StoredHistory[],
): void {
  db.transaction(() => {
    markTextsShared(db, newlyShared)
    for (const history of histories) storeCrdtHistory(db, history)
  })
}

/**
 * Copies edit histories from the other device's database for entries that have none here: new entries, and entries whose text
 * is the same on both devices.
 */
export function copyMissingCrdtHistories(db: TableStore): void {
  db.run('INSERT OR IGNORE INTO main.diary_entry_history SELECT * FROM batch.diary_entry_history')
}
