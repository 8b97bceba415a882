import { EntryBody } from '#common/body/entry_body.ts'
import { mergeBodies } from '#common/body/merge_bodies.ts'
import { type DiaryPieceData, diaryPiece } from '#common/tables/diary_piece.ts'
import type { Millis } from '#common/time/millis.ts'
import { updateBelongings } from '#core/db/entries/move_diary.ts'
import { laterThan } from '#core/db/later_than.ts'
import type { TableStore } from '#core/db/table_store.ts'

/**
 * Of each entry that was written on here since other devices could last hear of it, the text from which that began. By
 * it a merge sees what each side has written. Files of other versions do without the table.
 */
const table = `
  CREATE TABLE IF NOT EXISTS diary_known_text (
    id TEXT NOT NULL PRIMARY KEY, event TEXT NOT NULL, update_time INTEGER NOT NULL)`

export const createKnownTexts = (db: TableStore): void => void db.run(table)

/** Goes before an entry's text is written over. */
export function noteKnownText(db: TableStore, stored: DiaryPieceData | undefined, event: string): void {
  if (!stored || stored.event === event) return
  db.run(
    'INSERT OR IGNORE INTO diary_known_text VALUES (?, ?, ?)',
    stored.id,
    stored.event,
    stored.updateTime,
  )
}

interface Text {
  readonly id: string
  readonly event: string
  readonly updateTime: Millis
}

/** What those entries say now. */
export const textsWrittenOn = (db: TableStore): readonly Text[] =>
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
      `DELETE FROM diary_known_text WHERE id IN (
         SELECT id FROM vomo_diary_piece AS entry WHERE entry.event = diary_known_text.event)`,
    )
  })
}

interface WrittenApart {
  readonly id: string
  readonly known: string
  readonly here: string
  readonly there: string
  readonly timeHere: Millis
  readonly timeThere: Millis
}

/** Entries whose text was written on here and in the attached diary. */
export const textsWrittenApart = (db: TableStore): readonly WrittenApart[] =>
  db.all(
    `SELECT id, known.event AS known, ours.event AS here, CAST(theirs.event AS TEXT) AS there,
       ours.update_time AS timeHere, theirs.update_time AS timeThere
     FROM main.diary_known_text AS known
     JOIN main.vomo_diary_piece AS ours USING (id) JOIN there.vomo_diary_piece AS theirs USING (id)
     WHERE theirs.update_time > known.update_time AND theirs.event NOT IN (ours.event, known.event)`,
  )

/** Nobody loses a word. Both devices come to the same text, whichever hears of the other first. */
export function joinTexts(db: TableStore, texts: readonly WrittenApart[]): void {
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
