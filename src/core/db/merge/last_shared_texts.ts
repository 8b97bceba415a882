import type { Millis } from '#common/time/millis.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { allWritten } from './mergeable_texts.ts'

/**
 * Of each entry and comment that was changed here since other devices could last hear of it, what it said before. By it
 * a merge sees what each side has written, also where one of them has only chosen a mood. Files of other versions do
 * without the table.
 */
export const lastSharedTextsSql = `
  CREATE TABLE IF NOT EXISTS diary_known_text (
    id TEXT NOT NULL PRIMARY KEY, event TEXT NOT NULL, update_time INTEGER NOT NULL, facts TEXT NOT NULL DEFAULT '{}')`

const notes = allWritten.map(
  ({ table: { sqlName }, event, facts }) => `
    CREATE TEMP TRIGGER note_known_${sqlName} BEFORE UPDATE OF update_time ON main.${sqlName}
    WHEN OLD.update_time <> NEW.update_time AND NOT EXISTS (SELECT 1 FROM diary_known_text WHERE id = OLD.id)
    BEGIN INSERT INTO diary_known_text VALUES (OLD.id, ${event('OLD')}, OLD.update_time, ${facts('OLD')}); END`,
)

export function createLastSharedTexts(db: TableStore): void {
  db.run(lastSharedTextsSql)
  if (!db.get("SELECT 1 FROM pragma_table_info('diary_known_text') WHERE name = 'facts'")) {
    db.run("ALTER TABLE diary_known_text ADD COLUMN facts TEXT NOT NULL DEFAULT '{}'")
  }
  for (const note of notes) db.run(note)
}

export interface Text {
  readonly id: string
  readonly event: string
  readonly updateTime: Millis
  readonly facts: string
}

/** Nobody has heard of a new entry or comment: until then it has no earlier text. */
export function markNeverShared(db: TableStore, id: string): void {
  db.run("INSERT OR REPLACE INTO diary_known_text VALUES (?, '', 0, '{}')", id)
}

/** Some entries and comments, by SQL that selects their ids. */
export interface Which {
  readonly ids: string
  readonly values: readonly string[]
}

const textsNow = (db: TableStore, where: string, values: readonly string[] = []): readonly Text[] =>
  allWritten.flatMap(({ table, event, facts }) =>
    db.all<Text>(
      `SELECT id, ${event('now')} AS event, now.update_time AS updateTime, ${facts('now')} AS facts
       FROM diary_known_text AS known JOIN ${table.sqlName} AS now USING (id) WHERE ${where}`,
      ...values,
    ),
  )

/** The texts of now where others have heard of an earlier one. */
export const changedTexts = (db: TableStore) => textsNow(db, 'known.update_time <> 0')

/** The texts of these entries of which others hear for the first time. */
export const newTexts = (db: TableStore, { ids, values }: Which) =>
  textsNow(db, `known.update_time = 0 AND id IN (${ids})`, values)

/** Other devices can hear of these now. What was written on since begins from there. */
export function markTextsShared(db: TableStore, sent: readonly Text[]): void {
  db.transaction(() => {
    for (const { id, event, updateTime, facts } of sent) {
      const isSame = allWritten.some(({ table }) =>
        db.get(`SELECT 1 FROM ${table.sqlName} WHERE id = ? AND update_time = ?`, id, updateTime),
      )
      if (isSame) db.run('DELETE FROM diary_known_text WHERE id = ?', id)
      else {
        const change = 'UPDATE diary_known_text SET event = ?, update_time = ?, facts = ? WHERE id = ?'
        db.run(change, event, updateTime, facts, id)
      }
    }
  })
}

export const lastNote = (db: TableStore): number =>
  db.get<{ last: number | null }>('SELECT max(rowid) AS last FROM diary_known_text')?.last ?? 0

/** What a merge has taken over is known elsewhere. */
export function forgetNotesAfter(db: TableStore, last: number): void {
  db.run('DELETE FROM diary_known_text WHERE rowid > ?', last)
}
