import type { Millis } from '#common/time/millis.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { inPieces } from '#core/jobs/in_pieces.ts'
import { type Facts, factsOf } from './entry_facts.ts'
import { EntryHistory } from './entry_history.ts'
import { newTexts, noteSentTexts } from './known_texts.ts'

/** Of each entry that was changed after other devices could hear of it, with the time of the last change that is in it. */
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
  readonly known: string
  readonly knownFacts: string
  readonly history: Uint8Array | null
}

const changed = `
  SELECT id, entry.event, entry.update_time AS time, ${factsOf('entry')} AS facts,
    known.event AS known, known.facts AS knownFacts, history
  FROM diary_known_text AS known JOIN vomo_diary_piece AS entry USING (id) LEFT JOIN diary_entry_history AS own USING (id)
  WHERE known.update_time > 0 AND own.update_time IS NOT entry.update_time
    AND (history IS NOT NULL OR entry.event <> known.event OR ${factsOf('entry')} <> known.facts)`

/** Goes before another device hears of the entries: brings their histories up to what they say now. */
export function writeHistories(db: TableStore): void {
  keepAll(db, newTexts(db), db.all<Changed>(changed).map(written))
}

/**
 * The same for a copy of the diary that others will have. The diary goes on from what the copy says, since somebody may
 * have written on meanwhile. Answers how many rows that has changed in it.
 */
export async function writeHistoriesOfCopy(copy: TableStore, diary: TableStore): Promise<number> {
  const histories: Kept[] = []
  await inPieces(copy.all<Changed>(changed), (entry) => histories.push(written(entry)))
  const fresh = newTexts(copy)
  const { writes } = diary
  for (const db of [copy, diary]) keepAll(db, fresh, histories)
  return diary.writes - writes
}

function written({ id, event, time, history, ...texts }: Changed): Kept {
  const [facts, known] = [texts.facts, texts.knownFacts].map((text): Facts => JSON.parse(text))
  const begun = history ? EntryHistory.open(history) : EntryHistory.begin(texts.known)
  return { id, time, history: begun.write(event, facts ?? {}, known ?? {}, time).kept }
}

function keepAll(db: TableStore, fresh: ReturnType<typeof newTexts>, histories: readonly Kept[]): void {
  db.transaction(() => {
    if (fresh.length > 0) noteSentTexts(db, fresh)
    for (const history of histories) keepHistory(db, history)
  })
}

/** Of entries that are new here, and of those that say the same. */
export function takeHistories(db: TableStore): void {
  db.run('INSERT OR IGNORE INTO main.diary_entry_history SELECT * FROM there.diary_entry_history')
}
