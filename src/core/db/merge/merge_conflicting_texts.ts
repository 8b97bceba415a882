import type Delta from 'quill-delta'
import { plainTextFromBody } from '#common/body/body_from_plain_text.ts'
import { findMergeBase, mergeBodies } from '#common/body/concurrent_edits/merge_bodies.ts'
import { EditorBodyCodec } from '#common/body/editor_body_codec.ts'
import { wordCountOf } from '#common/body/word_count_and_searchable_text.ts'
import { wordDiff } from '#common/body/word_diff.ts'
import { SyncFile } from '#common/records/sync/remote_file.ts'
import { type DiaryCommentData, diaryComment } from '#common/tables/comment_table.ts'
import { type DiaryPieceData, diaryPiece } from '#common/tables/entry_table.ts'
import type { Instant } from '#common/time/instant.ts'
import { formatLocalTimestamp } from '#common/time/wall_clock.ts'
import { updateMediasAndComments } from '#core/db/entries/set_deletion_state.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { comparableCommentText, comparableTexts } from './comparable_text_sql.ts'
import { storeCrdtHistory } from './crdt_history_table.ts'
import { CrdtTextHistory } from './crdt_text_history.ts'
import { entriesDeletedOnOneDevice, returnToRecycleBin } from './deleted_with_unseen_additions.ts'
import type { EntryProperties } from './entry_properties.ts'
import { markNeverShared, markTextsShared, type TextVersion } from './last_shared_texts.ts'

interface Conflict {
  readonly isComment: boolean
  readonly id: string
  readonly entry: string
  /** The entry's text on the device that has deleted the entry for good. Null if neither device has deleted it, or both. */
  readonly deletedText: string | null
  readonly here: string
  readonly there: string
  readonly propertiesHere: string
  readonly propertiesThere: string
  readonly timeHere: Instant
  readonly timeThere: Instant
  readonly historyHere: Uint8Array | null
  readonly historyThere: Uint8Array | null
  /** Base of the merge: the last text from this device that the other device could receive. Null if there is none. */
  readonly base: string | null
  readonly baseProperties: string | null
}

/** Finds entries and comments whose text or edit history differs between this device and the other one. */
export const findConflictingTexts = (db: TableStore): readonly Conflict[] =>
  comparableTexts.flatMap((written) => {
    const { textSql, propertiesSql, isPurged, table } = written
    const entry = written === comparableCommentText ? 'ours.diary' : 'ours.id'
    const rows = db.all<Omit<Conflict, 'isComment'>>(
      `SELECT id, ${entry} AS entry, ${textSql('ours')} AS here, ${textSql('theirs')} AS there,
         CASE (SELECT isGoneHere FROM (${entriesDeletedOnOneDevice}) WHERE id = ${entry})
           WHEN 1 THEN ${textSql('ours')} WHEN 0 THEN ${textSql('theirs')} END AS deletedText,
         ${propertiesSql('ours')} AS propertiesHere, ${propertiesSql('theirs')} AS propertiesThere,
         ours.update_time AS timeHere, theirs.update_time AS timeThere,
         own.history AS historyHere, other.history AS historyThere,
         iif(theirs.update_time > known.update_time, known.event, NULL) AS base,
         iif(theirs.update_time > known.update_time, known.facts, NULL) AS baseProperties
       FROM main.${table.sqlName} AS ours JOIN batch.${table.sqlName} AS theirs USING (id)
       LEFT JOIN main.diary_entry_history AS own USING (id) LEFT JOIN batch.diary_entry_history AS other USING (id)
       LEFT JOIN main.diary_known_text AS known USING (id)
       WHERE (${textSql('ours')} <> ${textSql('theirs')} OR own.history <> other.history)
         AND NOT (${isPurged('ours')}) AND NOT (${isPurged('theirs')})`,
    )
    return rows.map((row) => ({ ...row, isComment: written === comparableCommentText }))
  })

/**
 * Merges the texts and properties of both devices. No edit is lost, and all devices get the same result, in whatever order
 * they sync.
 */
export function mergeConflictingTexts(
  db: TableStore,
  all: readonly Conflict[],
  fromSameBackup: ReadonlySet<string>,
): void {
  const received: TextVersion[] = []
  for (const conflict of all) {
    const { id, historyThere, base, there, timeThere, propertiesThere: facts } = conflict
    if (historyThere && isChangedThereOnly(conflict, historyThere)) {
      returnIfWordsUnread(db, conflict, EditorBodyCodec.decode(there))
      storeCrdtHistory(db, { id, history: historyThere, time: timeThere })
    } else {
      const history = fromSameBackup.has(id)
        ? mergeBackupCopies(conflict)
        : mergeHistories(conflict, () => mayHaveReceived(db, conflict))
      returnIfWordsUnread(db, conflict, history.document)
      const time = conflict.isComment ? applyHistoryToComment(db, id, history) : applyHistory(db, id, history)
      storeCrdtHistory(db, { id, history: history.encoded, time })
    }
    if (fromSameBackup.has(id)) markNeverShared(db, id)
    if (base !== null || fromSameBackup.has(id))
      received.push({ id, event: there, updateTime: timeThere, facts })
  }
  if (received.length > 0) markTextsShared(db, received)
}

/** Whether only the other device has changed the text. This is the usual case, and its row has been merged already. */
const isChangedThereOnly = ({ historyHere, here, timeHere, timeThere }: Conflict, historyThere: Uint8Array) =>
  !historyHere && timeHere < timeThere && CrdtTextHistory.hasStartedWith(historyThere, here)

/**
 * Moves an entry that was deleted for good back to the recycle bin if the device that has deleted it lacked some of the merged
 * text.
 */
function returnIfWordsUnread(db: TableStore, { entry, deletedText }: Conflict, merged: Delta): void {
  if (deletedText === null) return
  const { ops } = wordDiff(EditorBodyCodec.decode(deletedText), merged)
  const hasNewWords = ops.some(({ insert }) => (typeof insert === 'string' ? insert.trim() : insert))
  if (hasNewWords) returnToRecycleBin(db, entry)
}

/** Updates an entry to the text and properties of its edit history. Returns the entry's update time. */
function applyHistory(db: TableStore, id: string, history: CrdtTextHistory): Instant {
  const entry = db.row(diaryPiece, 'WHERE id = ?', id) as DiaryPieceData
  const stored: Readonly<Record<string, unknown>> = entry
  const isChanged = ([name, value]: [string, string | number]) =>
    stored[name] !== value && Number(stored[name]) !== value
  const facts = Object.entries(history.properties).filter(isChanged)
  const event = EditorBodyCodec.encode(history.document)
  const hasOtherText = event !== EditorBodyCodec.encode(EditorBodyCodec.decode(entry.event))
  if (!hasOtherText && facts.length === 0) return entry.updateTime

  const text = hasOtherText ? { event, wordCount: wordCountOf(event) } : {}
  // The merged entry gets the earliest possible update time, so that changes that the user makes on another device win.
  const updateTime = (entry.updateTime + 1) as Instant
  db.update(diaryPiece, { ...text, ...Object.fromEntries(facts), updateTime }, 'id = ?', id)
  // Media and comments that were deleted with the entry must get the entry's new update time, because restoring the entry finds
  // them by that time.
  const changes = { deleted: true, updateTime }
  if (entry.deleted)
    updateMediasAndComments(db, id, changes, 'deleted = 1 AND update_time = ?', entry.updateTime)
  return updateTime
}

function applyHistoryToComment(db: TableStore, id: string, history: CrdtTextHistory): Instant {
  const stored = db.row(diaryComment, 'WHERE id = ?', id) as DiaryCommentData
  const comment = plainTextFromBody(EditorBodyCodec.encode(history.document))
  if (comment === stored.comment) return stored.updateTime
  // A deleted comment keeps its update time, because restoring its entry finds the comment by that time.
  const updateTime = (stored.updateTime + Number(!stored.deleted)) as Instant
  db.run('UPDATE vomo_diary_comment SET comment = ?, update_time = ? WHERE id = ?', comment, updateTime, id)
  return updateTime
}

/**
 * Merges an entry that the other device got from a backup of this one, not by a sync. If the entry wasn't changed there, its
 * text is the base, so the text of this device wins. If it was changed there, its edit history started with the text of the
 * backup, but no longer contains words that were deleted there. So everything stays that either device has written or chosen.
 * The result continues the other device's edit history, because further devices may already have received it.
 */
function mergeBackupCopies(conflict: Conflict): CrdtTextHistory {
  const { here, there, historyHere, historyThere, timeHere, timeThere } = conflict
  const history = CrdtTextHistory.open(historyThere, there)
  const own = CrdtTextHistory.open(historyHere, here)
  const chosen = mergeProperties(conflict, (_, value) => historyThere !== null && !value)
  const time = Math.max(timeHere, timeThere) as Instant
  // Usually, this device has noted the text of the backup too.
  if (own.hasCommonStart(history)) {
    const merged = own.merge(history)
    // Neither history contains a mood that was chosen here between the backup and the next start.
    const [after, before] = chosen
    const properties = { ...after, ...merged.properties }
    return merged.record(EditorBodyCodec.encode(merged.document), properties, before, time)
  }
  const base = findMergeBase(EditorBodyCodec.encode(history.originalText), here)
  const event = historyThere ? mergeBodies(base, there, here) : here
  return history.record(event, ...chosen, time)
}

/**
 * Whether the other device may have received the text of this device before it wrote its own: a snapshot with this text existed
 * by then. The names of snapshots contain their times.
 */
function mayHaveReceived(db: TableStore, { timeHere, timeThere }: Conflict): boolean {
  const digits = (time: Instant) => Number(formatLocalTimestamp(time).replace(/\D/g, '').slice(0, 14))
  const own = db.all<{ name: string }>('SELECT name FROM diary_known_snapshot WHERE state IS NOT NULL')
  const since = own
    .map(({ name }) => SyncFile.calvorinTime({ name } as SyncFile))
    .filter((time) => time >= digits(timeHere))
  return since.length === 0 || Math.min(...since) <= digits(timeThere)
}

function mergeHistories(conflict: Conflict, hasReceived: () => boolean): CrdtTextHistory {
  const { here, there, historyHere, historyThere, baseProperties, timeHere, timeThere } = conflict
  const own = CrdtTextHistory.open(historyHere, here)
  const other = CrdtTextHistory.open(historyThere, there)
  if (own.hasCommonStart(other)) return own.merge(other)
  // The other device runs an app version without edit histories. So the later text wins, merged with what was changed since the
  // base.
  const isLater = timeThere > timeHere
  const [earlier, later] = isLater ? [here, there] : [there, here]
  const history = historyThere && isLater ? other : own
  // If the other device couldn't know the text of this device when it wrote, its later text must not replace it. Both texts are
  // merged.
  const isUnreceived = conflict.base === null && !historyThere && isLater && !hasReceived()
  const base = isUnreceived ? findMergeBase(there, here) : conflict.base
  const event = base === null ? later : mergeBodies(base, earlier, later)
  const facts: EntryProperties | undefined = baseProperties === null ? undefined : JSON.parse(baseProperties)
  const chosen = mergeProperties(conflict, (name, value) => value === facts?.[name])
  return history.record(event, ...chosen, timeThere)
}

/** Returns the entry's properties, such as mood and place, that win the merge, and the values that they replace. */
function mergeProperties(
  conflict: Conflict,
  isUnchanged: (name: string, value: unknown) => boolean,
): [EntryProperties, EntryProperties] {
  const sides = [conflict.propertiesHere, conflict.propertiesThere].map((text) => JSON.parse(text))
  const [after, before] = conflict.timeThere > conflict.timeHere ? sides.toReversed() : sides
  // The device that changed the entry later wins, except for properties that it hasn't changed.
  for (const [name, value] of Object.entries(after)) {
    if (isUnchanged(name, value)) [after[name], before[name]] = [before[name], value]
  }
  return [after, before]
}
