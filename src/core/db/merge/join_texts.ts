import { EditorBody } from '#common/body/editor_body.ts'
import { EntryBody } from '#common/body/entry_body.ts'
import { mergeBodies } from '#common/body/merge_bodies.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import type { Millis } from '#common/time/millis.ts'
import { updateBelongings } from '#core/db/entries/move_diary.ts'
import { laterThan } from '#core/db/later_than.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { noteSentTexts } from './known_texts.ts'
import { keepHistory } from './text_histories.ts'
import { TextHistory } from './text_history.ts'

interface TextsApart {
  readonly id: string
  readonly here: string
  readonly there: string
  readonly timeHere: Millis
  readonly timeThere: Millis
  readonly historyHere: Uint8Array | null
  readonly historyThere: Uint8Array | null
  /** What the other device can have heard last of a text that was changed here. */
  readonly known: string | null
}

/** Entries that say something else in the attached diary, or have come to say it in another way. */
export const textsApart = (db: TableStore): readonly TextsApart[] =>
  db.all(
    `SELECT id, ours.event AS here, CAST(theirs.event AS TEXT) AS there,
       ours.update_time AS timeHere, theirs.update_time AS timeThere,
       own.history AS historyHere, other.history AS historyThere,
       iif(theirs.update_time > known.update_time, known.event, NULL) AS known
     FROM main.vomo_diary_piece AS ours JOIN there.vomo_diary_piece AS theirs USING (id)
     LEFT JOIN main.diary_text_history AS own USING (id) LEFT JOIN there.diary_text_history AS other USING (id)
     LEFT JOIN main.diary_known_text AS known USING (id)
     WHERE ours.event <> theirs.event OR own.history <> other.history`,
  )

/** Nobody loses a word, and all devices come to the same text, whoever hears of whom first. */
export function joinTexts(db: TableStore, texts: readonly TextsApart[]): void {
  for (const text of texts) {
    const entry = db.row(diaryPiece, 'WHERE id = ?', text.id)
    if (!entry) continue
    const history = joined(text)
    keepHistory(db, text.id, history.kept)
    if (text.known !== null)
      noteSentTexts(db, [{ id: text.id, event: text.there, updateTime: text.timeThere }])

    const event = EditorBody.store(history.document)
    if (event === EditorBody.store(EditorBody.open(entry.event))) continue
    const updateTime = laterThan(db, entry.updateTime, entry.updateTime)
    db.update(diaryPiece, { event, wordCount: EntryBody.wordCount(event), updateTime }, 'id = ?', entry.id)
    // What went into the recycle bin together comes out together, by its time.
    const changes = { deleted: true, updateTime }
    if (entry.deleted)
      updateBelongings(db, entry.id, changes, 'deleted = 1 AND update_time = ?', entry.updateTime)
  }
}

function joined({ here, there, historyHere, historyThere, known, ...times }: TextsApart): TextHistory {
  const own = historyHere ? TextHistory.open(historyHere) : TextHistory.begin(here)
  const other = historyThere ? TextHistory.open(historyThere) : TextHistory.begin(there)
  if (own.isOfOne(other)) return own.join(other)
  // An older version has written there, which keeps no history: the later text counts, and what was written here since.
  const isLater = times.timeThere > times.timeHere
  const [earlier, later] = isLater ? [here, there] : [there, here]
  const history = historyThere && isLater ? other : own
  return history.write(known === null ? later : mergeBodies(known, earlier, later), times.timeThere)
}
