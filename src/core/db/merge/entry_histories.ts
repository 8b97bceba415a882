import { setImmediate as nextTurn } from 'node:timers/promises'
import type { Millis } from '#common/time/millis.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { chunk } from '#core/jobs/chunk.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import { EntryHistory } from './entry_history.ts'
import { markTextsShared, newTexts, type Which } from './last_shared_texts.ts'
import { allWritten, type ChosenFields } from './mergeable_texts.ts'

/** Of each entry and comment that was changed after others could hear of it, with the time of the last change in it. */
export const entryHistoriesSql = `
  CREATE TABLE IF NOT EXISTS diary_entry_history (
    id TEXT NOT NULL PRIMARY KEY, history BLOB NOT NULL, update_time INTEGER NOT NULL)`

export interface Kept {
  readonly id: string
  readonly history: Uint8Array
  readonly time: Millis
}

export function keepHistory(db: TableStore, { id, history, time }: Kept): void {
  db.run('INSERT OR REPLACE INTO diary_entry_history VALUES (?, ?, ?)', id, history, time)
}

interface Changed {
  readonly id: string
  readonly event: string
  readonly time: Millis
  readonly facts: string
  readonly known: string | null
  readonly knownFacts: string | null
  readonly history: Uint8Array | null
}

/** What has changed since, also by an older version of the diary, which notes nothing. */
const changed = (db: TableStore, which: Which): readonly Changed[] =>
  allWritten.flatMap(({ table, event, facts }) =>
    db.all<Changed>(
      `SELECT id, ${event('now')} AS event, now.update_time AS time, ${facts('now')} AS facts,
         known.event AS known, known.facts AS knownFacts, history
       FROM (${which.ids}) JOIN ${table.sqlName} AS now USING (id)
       LEFT JOIN diary_known_text AS known USING (id) LEFT JOIN diary_entry_history AS own USING (id)
       WHERE known.update_time IS NOT 0 AND own.update_time IS NOT now.update_time
         AND (history IS NOT NULL OR ${event('now')} <> known.event OR ${facts('now')} <> known.facts)`,
      ...which.values,
    ),
  )

const attached: Which = {
  ids: 'SELECT id FROM there.vomo_diary_piece UNION ALL SELECT id FROM there.vomo_diary_comment',
  values: [],
}

/**
 * Goes before the entries of another device are joined to ours: brings the histories of ours up to what they say now.
 * Answers those that the other device has though it can't have heard of them from here: both were made of one backup.
 */
export function writeHistories(db: TableStore): ReadonlySet<string> {
  const fresh = newTexts(db, attached)
  keepAll(db, fresh, changed(db, attached).map(written))
  return new Set(fresh.map(({ id }) => id))
}

/** The same for all entries of a diary that may go on in another file, too: what is written from here on is a change of its own. */
export function writeHistoriesSoFar(db: TableStore): void {
  const changes = changed(db, { ids: 'SELECT id FROM diary_known_text WHERE update_time <> 0', values: [] })
  for (const entry of changes) keepHistory(db, written(entry))
}

const textsAtOnce = 100

/**
 * The same for a copy of the diary that others will have. The diary goes on from what the copy says, since somebody may
 * have written on meanwhile.
 */
export async function writeHistoriesOfCopy(copy: TableStore, diary: TableStore): Promise<void> {
  const all = copy.all<{ id: string }>(
    'SELECT id FROM diary_known_text UNION SELECT id FROM diary_entry_history',
  )
  for (const some of chunk(all, textsAtOnce)) {
    const which = {
      ids: 'SELECT value AS id FROM json_each(?)',
      values: [JSON.stringify(some.map(({ id }) => id))],
    }
    const histories: Kept[] = []
    await forEachYielding(changed(copy, which), (entry) => histories.push(written(entry)))
    const fresh = newTexts(copy, which)
    for (const db of new Set([copy, diary])) keepAll(db, fresh, histories)
    await nextTurn()
  }
}

function written({ id, event, time, history, ...texts }: Changed): Kept {
  const [facts = {}, known = {}] = [texts.facts, texts.knownFacts ?? '{}'].map(
    (text): ChosenFields => JSON.parse(text),
  )
  const begun = EntryHistory.open(history, texts.known ?? event)
  return { id, time, history: begun.write(event, facts, known, time).kept }
}

function keepAll(db: TableStore, fresh: ReturnType<typeof newTexts>, histories: readonly Kept[]): void {
  db.transaction(() => {
    markTextsShared(db, fresh)
    for (const history of histories) keepHistory(db, history)
  })
}

/** Takes over the histories of entries that are new here, and of those that say the same. */
export function takeHistories(db: TableStore): void {
  db.run('INSERT OR IGNORE INTO main.diary_entry_history SELECT * FROM there.diary_entry_history')
}
