import { EditorBody } from '#common/body/editor_body.ts'
import { EntryBody } from '#common/body/entry_body.ts'
import { commonText, mergeBodies } from '#common/body/merge_bodies.ts'
import { PlainBody } from '#common/body/plain_body.ts'
import { SyncFile } from '#common/records/sync/sync_file.ts'
import { type DiaryCommentData, diaryComment } from '#common/tables/diary_comment.ts'
import { type DiaryPieceData, diaryPiece } from '#common/tables/diary_piece.ts'
import type { Millis } from '#common/time/millis.ts'
import { wallTime } from '#common/time/wall_clock.ts'
import { updateBelongings } from '#core/db/entries/move_diary.ts'
import { nextUpdateTime } from '#core/db/next_update_time.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { keepHistory } from './entry_histories.ts'
import { EntryHistory } from './entry_history.ts'
import { markNeverShared, markTextsShared, type Text } from './last_shared_texts.ts'
import { allWritten, type ChosenFields, comments } from './mergeable_texts.ts'

interface Apart {
  readonly isComment: boolean
  readonly id: string
  readonly here: string
  readonly there: string
  readonly factsHere: string
  readonly factsThere: string
  readonly timeHere: Millis
  readonly timeThere: Millis
  readonly historyHere: Uint8Array | null
  readonly historyThere: Uint8Array | null
  /** What the other device can have heard last of a text that was changed here. */
  readonly known: string | null
  readonly knownFacts: string | null
}

/** What says something else in the attached diary, or has come to say it in another way. */
export const findConflicts = (db: TableStore): readonly Apart[] =>
  allWritten.flatMap((written) => {
    const { event, facts, isForgotten, table } = written
    const rows = db.all<Omit<Apart, 'isComment'>>(
      `SELECT id, ${event('ours')} AS here, ${event('theirs')} AS there,
         ${facts('ours')} AS factsHere, ${facts('theirs')} AS factsThere,
         ours.update_time AS timeHere, theirs.update_time AS timeThere,
         own.history AS historyHere, other.history AS historyThere,
         iif(theirs.update_time > known.update_time, known.event, NULL) AS known,
         iif(theirs.update_time > known.update_time, known.facts, NULL) AS knownFacts
       FROM main.${table.sqlName} AS ours JOIN there.${table.sqlName} AS theirs USING (id)
       LEFT JOIN main.diary_entry_history AS own USING (id) LEFT JOIN there.diary_entry_history AS other USING (id)
       LEFT JOIN main.diary_known_text AS known USING (id)
       WHERE (${event('ours')} <> ${event('theirs')} OR own.history <> other.history)
         AND NOT (${isForgotten('ours')}) AND NOT (${isForgotten('theirs')})`,
    )
    return rows.map((row) => ({ ...row, isComment: written === comments }))
  })

/** Nobody loses a word or a choice, and all devices come to the same entry, whoever hears of whom first. */
export function mergeConflicts(db: TableStore, all: readonly Apart[], twins: ReadonlySet<string>): void {
  const heard: Text[] = []
  for (const apart of all) {
    const { id, historyThere, known, there, timeThere, factsThere: facts } = apart
    if (historyThere && hasStoodStill(apart, historyThere)) {
      keepHistory(db, { id, history: historyThere, time: timeThere })
    } else {
      const history = twins.has(id) ? joinedTwins(apart) : joined(apart, () => isHeard(db, apart))
      const time = apart.isComment ? followInComment(db, id, history) : follow(db, id, history)
      keepHistory(db, { id, history: history.kept, time })
    }
    if (twins.has(id)) markNeverShared(db, id)
    if (known !== null || twins.has(id)) heard.push({ id, event: there, updateTime: timeThere, facts })
  }
  if (heard.length > 0) markTextsShared(db, heard)
}

/** Nearly always only one of the two has gone on, and what it says has been taken over already. */
const hasStoodStill = ({ historyHere, here, timeHere, timeThere }: Apart, historyThere: Uint8Array) =>
  !historyHere && timeHere < timeThere && EntryHistory.hasBegunWith(historyThere, here)

/** Makes the entry what its history says, and answers when it was last changed. */
function follow(db: TableStore, id: string, history: EntryHistory): Millis {
  const entry = db.row(diaryPiece, 'WHERE id = ?', id) as DiaryPieceData
  const stored: Readonly<Record<string, unknown>> = entry
  const isOther = ([name, value]: [string, string | number]) =>
    stored[name] !== value && Number(stored[name]) !== value
  const facts = Object.entries(history.facts).filter(isOther)
  const event = EditorBody.store(history.document)
  const hasOtherText = event !== EditorBody.store(EditorBody.open(entry.event))
  if (!hasOtherText && facts.length === 0) return entry.updateTime

  const text = hasOtherText ? { event, wordCount: EntryBody.wordCount(event) } : {}
  const updateTime = nextUpdateTime(db, entry.updateTime, entry.updateTime)
  db.update(diaryPiece, { ...text, ...Object.fromEntries(facts), updateTime }, 'id = ?', id)
  // What went into the recycle bin together comes out together, by its time.
  const changes = { deleted: true, updateTime }
  if (entry.deleted) updateBelongings(db, id, changes, 'deleted = 1 AND update_time = ?', entry.updateTime)
  return updateTime
}

function followInComment(db: TableStore, id: string, history: EntryHistory): Millis {
  const stored = db.row(diaryComment, 'WHERE id = ?', id) as DiaryCommentData
  const comment = PlainBody.textOf(EditorBody.store(history.document))
  if (comment === stored.comment) return stored.updateTime
  // A comment that went into the recycle bin with its entry comes out with it, by its time.
  const updateTime = stored.deleted
    ? stored.updateTime
    : nextUpdateTime(db, stored.updateTime, stored.updateTime)
  db.run('UPDATE vomo_diary_comment SET comment = ?, update_time = ? WHERE id = ?', comment, updateTime, id)
  return updateTime
}

/**
 * The other device has it from a backup of this one. What it was then is what it says there, or nobody knows it any more if
 * somebody has written on in it there: then all stays that one of the two says or has chosen. Others may have heard of
 * theirs already, so both go on from that one.
 */
function joinedTwins(apart: Apart): EntryHistory {
  const { here, there, historyThere, timeHere, timeThere } = apart
  const history = EntryHistory.open(historyThere, there)
  const event = historyThere ? mergeBodies(commonText(there, here), there, here) : here
  const chosen = chosenOf(apart, (_, value) => historyThere !== null && !value)
  return history.write(event, ...chosen, Math.max(timeHere, timeThere) as Millis)
}

/**
 * Whether the other device can have known what was written here when it wrote: by then it was in a snapshot. Their names
 * tell their times.
 */
function isHeard(db: TableStore, { timeHere, timeThere }: Apart): boolean {
  const digits = (time: Millis) => Number(wallTime(time).replace(/\D/g, '').slice(0, 14))
  const own = db.all<{ name: string }>('SELECT name FROM diary_known_snapshot WHERE state IS NOT NULL')
  const since = own
    .map(({ name }) => SyncFile.calvorinTime({ name } as SyncFile))
    .filter((time) => time >= digits(timeHere))
  return since.length === 0 || Math.min(...since) <= digits(timeThere)
}

function joined(apart: Apart, isHeard: () => boolean): EntryHistory {
  const { here, there, historyHere, historyThere, known, knownFacts, timeHere, timeThere } = apart
  const own = EntryHistory.open(historyHere, here)
  const other = EntryHistory.open(historyThere, there)
  if (own.isOfOne(other)) return own.join(other)
  // An older version has written there, which keeps no history: the later entry counts, and what was written here since.
  const isLater = timeThere > timeHere
  const [earlier, later] = isLater ? [here, there] : [there, here]
  const history = historyThere && isLater ? other : own
  // It may have written before it could hear of what stands here: then its text joins ours, and doesn't take its place.
  const isUnheard = known === null && !historyThere && isLater && !isHeard()
  const base = isUnheard ? commonText(there, here) : known
  const event = base === null ? later : mergeBodies(base, earlier, later)
  const facts: ChosenFields | undefined = knownFacts === null ? undefined : JSON.parse(knownFacts)
  const chosen = chosenOf(apart, (name, value) => value === facts?.[name])
  return history.write(event, ...chosen, timeThere)
}

/** Of all that was chosen on both sides: what counts, and what it takes the place of. */
function chosenOf(
  apart: Apart,
  hasLeft: (name: string, value: unknown) => boolean,
): [ChosenFields, ChosenFields] {
  const sides = [apart.factsHere, apart.factsThere].map((text) => JSON.parse(text))
  const [after, before] = apart.timeThere > apart.timeHere ? sides.toReversed() : sides
  // The later choice, but where that side has left everything as it was.
  for (const [name, value] of Object.entries(after)) {
    if (hasLeft(name, value)) [after[name], before[name]] = [before[name], value]
  }
  return [after, before]
}
