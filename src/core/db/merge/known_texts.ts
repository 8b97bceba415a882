import { EntryBody } from '#common/body/entry_body.ts'
import { mergeBodies } from '#common/body/merge_bodies.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import type { Millis } from '#common/time/millis.ts'
import { updateBelongings } from '#core/db/entries/move_diary.ts'
import { laterThan } from '#core/db/later_than.ts'
import type { TableStore } from '#core/db/table_store.ts'

/**
 * Of each entry that was changed here since other devices could last hear of it, the text that it had before. By it a
 * merge sees what each side has written, also where one of them has only chosen a mood. Files of other versions do
 * without the table.
 */
export const knownTextsSql = `
  CREATE TABLE IF NOT EXISTS diary_known_text (
    id TEXT NOT NULL PRIMARY KEY, event TEXT NOT NULL, update_time INTEGER NOT NULL)`

const note = `
  CREATE TEMP TRIGGER note_known_text BEFORE UPDATE OF update_time ON main.vomo_diary_piece
  WHEN OLD.update_time <> NEW.update_time AND NOT EXISTS (SELECT 1 FROM diary_known_text WHERE id = OLD.id)
  BEGIN INSERT INTO diary_known_text VALUES (OLD.id, OLD.event, OLD.update_time); END`

export function noteKnownTexts(db: TableStore): void {
  db.run(knownTextsSql)
  db.run(note)
}

interface Text {
  readonly id: string
  readonly event: string
  readonly updateTime: Millis
}

/** What those entries say now. */
export const changedTexts = (db: TableStore): readonly Text[] =>
  db.all(
    `SELECT id, entry.event, entry.update_time AS updateTime
     FROM vomo_diary_piece AS entry JOIN diary_known_text USING (id)`,
  )

/** Other devices can hear of these now. What was written on since begins from there. */
export function noteSentTexts(db: TableStore, sent: readonly Text[]): void {
  db.transaction(() => {
    for (const { id, event, updateTime } of sent) {
      db.run('UPDATE diary_known_text SET event = ?, update_time = ? WHERE id = ?', event, updateTime, id)
    }
    db.run(
      `DELETE FROM diary_known_text WHERE EXISTS (
         SELECT 1 FROM vomo_diary_piece AS entry
         WHERE entry.id = diary_known_text.id AND entry.update_time = diary_known_text.update_time)`,
    )
  })
}

interface ChangedApart {
  readonly id: string
  readonly known: string
  readonly here: string
  readonly there: string
  readonly timeHere: Millis
  readonly timeThere: Millis
}

/** Entries that were changed here and in the attached diary. */
export const textsChangedApart = (db: TableStore): readonly ChangedApart[] =>
  db.all(
    `SELECT id, known.event AS known, ours.event AS here, CAST(theirs.event AS TEXT) AS there,
       ours.update_time AS timeHere, theirs.update_time AS timeThere
     FROM main.diary_known_text AS known
     JOIN main.vomo_diary_piece AS ours USING (id) JOIN there.vomo_diary_piece AS theirs USING (id)
     WHERE theirs.update_time > known.update_time`,
  )

/** What a merge has taken over is known elsewhere. */
export function forgetTaken(db: TableStore, changedHere: readonly Text[]): void {
  const ids = JSON.stringify(changedHere.map(({ id }) => id))
  db.run('DELETE FROM diary_known_text WHERE id NOT IN (SELECT value FROM json_each(?))', ids)
}

/** Nobody loses a word. Both devices come to the same text, whichever hears of the other first. */
export function joinTexts(db: TableStore, texts: readonly ChangedApart[]): void {
  for (const { id, known, here, there, timeHere, timeThere } of texts) {
    const event = timeHere < timeThere ? mergeBodies(known, here, there) : mergeBodies(known, there, here)
    const entry = db.row(diaryPiece, 'WHERE id = ?', id)
    if (entry && entry.event !== event) {
      const updateTime = laterThan(db, entry.updateTime, entry.updateTime)
      db.update(diaryPiece, { event, wordCount: EntryBody.wordCount(event), updateTime }, 'id = ?', id)
      // What went into the recycle bin together comes out together, by its time.
      const changes = { deleted: true, updateTime }
      if (entry.deleted)
        updateBelongings(db, id, changes, 'deleted = 1 AND update_time = ?', entry.updateTime)
    }
    noteSentTexts(db, [{ id, event: there, updateTime: timeThere }])
  }
}
