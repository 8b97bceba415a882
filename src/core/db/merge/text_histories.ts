import type { Millis } from '#common/time/millis.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { newTexts, noteSentTexts } from './known_texts.ts'
import { TextHistory } from './text_history.ts'

/** Of each entry whose text was changed after other devices could hear of it. */
export function makeTextHistories(db: TableStore): void {
  db.run(
    'CREATE TABLE IF NOT EXISTS diary_text_history (id TEXT NOT NULL PRIMARY KEY, history BLOB NOT NULL)',
  )
}

export function keepHistory(db: TableStore, id: string, history: Uint8Array): void {
  db.run('INSERT OR REPLACE INTO diary_text_history VALUES (?, ?)', id, history)
}

interface Changed {
  readonly id: string
  readonly event: string
  readonly time: Millis
  readonly known: string
  readonly history: Uint8Array | null
}

/**
 * Goes before another device hears of the entries: brings their histories up to what they say now. `diary` is where they
 * come from, if that is a copy: it goes on from what the copy says, since somebody may have written on meanwhile.
 */
export function writeHistories(db: TableStore, diary = db): void {
  const fresh = newTexts(db)
  const written = db.all<Changed>(changed).flatMap(({ id, event, time, known, history: old }) => {
    const history = (old ? TextHistory.open(old) : TextHistory.begin(known)).write(event, time).kept
    return old && Buffer.compare(old, history) === 0 ? [] : [{ id, history }]
  })
  for (const store of new Set([db, diary])) {
    store.transaction(() => {
      if (fresh.length > 0) noteSentTexts(store, fresh)
      for (const { id, history } of written) keepHistory(store, id, history)
    })
  }
}

const changed = `
  SELECT id, entry.event, entry.update_time AS time, known.event AS known, history
  FROM diary_known_text AS known JOIN vomo_diary_piece AS entry USING (id) LEFT JOIN diary_text_history USING (id)
  WHERE known.update_time > 0 AND (history IS NOT NULL OR entry.event <> known.event)`

/** Of entries that are new here, and of those that say the same. */
export function takeHistories(db: TableStore): void {
  db.run('INSERT OR IGNORE INTO main.diary_text_history SELECT id, history FROM there.diary_text_history')
}
