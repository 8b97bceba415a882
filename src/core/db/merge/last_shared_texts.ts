import type { Instant } from '#common/time/instant.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { comparableTexts } from './comparable_text_sql.ts'

/**
 * Table with the base for three-way merges: the last text and properties that other devices could receive, for each entry and
 * comment that was changed here since. Databases of other app versions don't have this table.
 */
export const lastSharedTextTableSql = `
  CREATE TABLE IF NOT EXISTS diary_known_text (
    id TEXT NOT NULL PRIMARY KEY, event TEXT NOT NULL, update_time INTEGER NOT NULL, facts TEXT NOT NULL DEFAULT '{}')`

const triggers = comparableTexts.map(
  ({ table: { sqlName }, textSql, propertiesSql }) => `
    CREATE TEMP TRIGGER note_known_${sqlName} BEFORE UPDATE OF update_time ON main.${sqlName}
    WHEN OLD.update_time <> NEW.update_time AND NOT EXISTS (SELECT 1 FROM diary_known_text WHERE id = OLD.id)
    BEGIN INSERT INTO diary_known_text VALUES (OLD.id, ${textSql('OLD')}, OLD.update_time, ${propertiesSql('OLD')}); END`,
)

/**
 * Notes the text that an entry had when the app started, if no other device has received the entry yet. While the app was
 * stopped, its folder may have been copied to another device, and both copies may now be changed.
 */
const triggersForCopies = (lastRowId: number) =>
  comparableTexts.map(
    ({ table: { sqlName }, textSql, propertiesSql }) => `
    CREATE TEMP TRIGGER note_copied_${sqlName} BEFORE UPDATE OF update_time ON main.${sqlName}
    WHEN OLD.update_time <> NEW.update_time
    BEGIN UPDATE diary_known_text SET event = ${textSql('OLD')}, facts = ${propertiesSql('OLD')}
      WHERE id = OLD.id AND update_time = 0 AND event = '' AND rowid <= ${lastRowId}; END`,
  )

export function trackLastSharedTexts(db: TableStore): void {
  if (!db.get("SELECT 1 FROM pragma_table_info('diary_known_text') WHERE name = 'facts'")) {
    db.run("ALTER TABLE diary_known_text ADD COLUMN facts TEXT NOT NULL DEFAULT '{}'")
  }
  for (const trigger of [...triggers, ...triggersForCopies(lastSharedTextRowId(db))]) db.run(trigger)
}

export interface TextVersion {
  readonly id: string
  readonly event: string
  readonly updateTime: Instant
  readonly facts: string
}

/** Marks a new entry or comment as unknown to other devices. Its base for merges is an empty text with the time 0. */
export function markNeverShared(db: TableStore, id: string): void {
  db.run("INSERT OR REPLACE INTO diary_known_text VALUES (?, '', 0, '{}')", id)
}

/** An SQL query for the ids of entries and comments, and the values for its placeholders. */
export interface EntrySelection {
  readonly ids: string
  readonly values: readonly string[]
}

const textsNow = (db: TableStore, where: string, values: readonly string[] = []): readonly TextVersion[] =>
  comparableTexts.flatMap(({ table, textSql, propertiesSql }) =>
    db.all<TextVersion>(
      `SELECT id, ${textSql('now')} AS event, now.update_time AS updateTime, ${propertiesSql('now')} AS facts
       FROM diary_known_text AS known JOIN ${table.sqlName} AS now USING (id) WHERE ${where}`,
      ...values,
    ),
  )

/** Returns the current texts of those entries and comments of which other devices know only an older version. */
export const textsChangedSinceShared = (db: TableStore) => textsNow(db, 'known.update_time <> 0')

/** Returns the current texts of those selected entries and comments that were never sent to the user's other devices. */
export const neverSharedTexts = (db: TableStore, { ids, values }: EntrySelection) =>
  textsNow(db, `known.update_time = 0 AND id IN (${ids})`, values)

/**
 * Records that other devices can now receive these texts. If an entry was changed again meanwhile, the sent text becomes the
 * new base for merging it.
 */
export function markTextsShared(db: TableStore, sent: readonly TextVersion[]): void {
  db.transaction(() => {
    for (const { id, event, updateTime, facts } of sent) {
      const isSame = comparableTexts.some(({ table }) =>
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

export const lastSharedTextRowId = (db: TableStore): number =>
  db.get<{ last: number | null }>('SELECT max(rowid) AS last FROM diary_known_text')?.last ?? 0

/**
 * Deletes the rows that triggers have added to `diary_known_text` during a merge. The merged changes come from another device,
 * so they are already known there.
 */
export function deleteSharedTextsAfter(db: TableStore, last: number): void {
  db.run('DELETE FROM diary_known_text WHERE rowid > ?', last)
}
