import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { type DiaryPieceData, diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import { now } from '#common/time/clock.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { countMediasAndComments } from '#core/db/entries/count_medias_and_comments.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import { moveDiary } from '#core/db/entries/move_diary.ts'
import { storedName } from '#core/db/media/stored_name.ts'
import { type MediaOwner, uniquePath } from '#core/db/media/unique_path.ts'
import {
  canChange,
  changedAt,
  changeOf,
  commentRow,
  entryRow,
  mediaRows,
  type ReadyEntry,
  tagRow,
} from './entry_rows.ts'
import type { Change, ImportedChanges } from './imported_changes.ts'
import type { ImportedEntry } from './imported_entry.ts'
import type { KeptMedia } from './media_importer.ts'
import { placeMedias } from './place_medias.ts'

export interface AddOptions {
  /** Told by the source's name, where two diaries count their entries from 1. */
  readonly source: string
  readonly updateTime: Millis
  /** When entries that this run has written were changed in the other diary, by their ids. */
  readonly written: Map<string, number>
  readonly changes: ImportedChanges
}

/**
 * The id under which the diary has an entry, or will have it, and its row if there is one. When its words were changed
 * here and later in the other diary too, both stay, each in an entry of its own.
 */
export function resolveEntryId(db: AppDb, entry: ImportedEntry, { source, changes, written }: AddOptions) {
  const { id, createTime, hasOwnId = createTime === undefined } = entry
  // Its date may have been changed there, or its source tells no time zone and the person is in another one.
  const hasItsWords = ({ event }: DiaryPieceData) => entry.wordCount > 0 && event === entry.event
  const wouldLose = (known: DiaryPieceData) =>
    changedAt(entry) > known.updateTime &&
    !written.has(known.id) &&
    changes.hasOwnWords(known, entry.updateTime === undefined)
  for (const own of [id, `${source}_${id}`]) {
    const known = db.row(diaryPiece, 'WHERE id = ?', own)
    if (!known || hasOwnId || isGone(known) || hasItsWords(known)) return { id: own, known }
    if (known.createTime === createTime && !wouldLose(known)) return { id: own, known }
  }
  const own = `${source}_${id}_${createTime}`
  return { id: own, known: db.row(diaryPiece, 'WHERE id = ?', own) }
}

/** Deleted for good: whoever takes it in again gets what the other diary has, and nothing that was written here. */
const isGone = ({ deletedTime }: DiaryPieceData) => deletedTime > 0

/**
 * Writes entries with all that they bring, or none of them. An entry that the diary has already comes home from the
 * recycle bin and gets what it lacks; its words change only when they were changed later in the other diary than here.
 */
export function addEntries(db: AppDb, entries: readonly ReadyEntry[], options: AddOptions): void {
  db.transaction(() => {
    const changes = entries.flatMap((ready) => addEntry(db, ready, options))
    options.changes.note(options.updateTime, changes)
  })
}

function addEntry(db: AppDb, ready: ReadyEntry, options: AddOptions): Change[] {
  const { entry, medias } = ready
  const { updateTime } = options
  const fresh = entryRow(entry, entry.id, updateTime)
  // Nearly all are new, and to ask for each first takes as long as to write it.
  const isNew = db.insertIfMissing(diaryPiece, fresh)
  const { id, known } = isNew ? { id: entry.id } : resolveEntryId(db, entry, options)
  const row = { ...fresh, id }
  const changed = changedAt(entry)
  const before = options.written.get(id)
  // Some diaries have a file for each device, and an entry in several of them.
  const isLater = (known: DiaryPieceData) =>
    isGone(known) ||
    changed > known.updateTime ||
    (canChange(entry) &&
      known.event !== entry.event &&
      options.changes.isStillEarlier(known, entry.changeTime))
  const isNewer = known && (before === undefined ? isLater(known) : changed >= before)
  if (!known || isNewer) options.written.set(id, changed)
  if (!known && !isNew) db.insert(diaryPiece, row)
  if (known?.deleted) moveDiary(db, id, 'home', now())
  if (known && isGone(known)) leaveOut(db, id, entry)
  if (isNewer) db.update(diaryPiece, { ...row, ...(!isGone(known) && keptOf(known, entry)) }, 'id = ?', id)
  addMedias(db, { diary: id, comment: null }, medias, entry.createTime ?? entry.time, updateTime)
  const place = { id, isKnown: known !== undefined }
  addComments(db, place, ready, updateTime)
  addTags(db, place, ready)
  if (isNewer) placeMedias(db, id, updateTime)
  const brings = medias.length + (entry.comments?.length ?? 0)
  if (isNewer || (known && brings > 0)) db.update(diaryPiece, countMediasAndComments(db, id), 'id = ?', id)
  return !known || isNewer ? changeOf(entry, id) : []
}

/** What was added here to an entry that was deleted for good stays deleted: comments, and photos whose files went with it. */
function leaveOut(db: AppDb, id: string, { comments = [] }: ImportedEntry): void {
  const removed = { deleted: true, updateTime: now() }
  const its = JSON.stringify(comments.map((comment) => comment.id))
  db.update(diaryComment, removed, `diary = ? AND deleted = 0 AND id NOT ${inJsonArray}`, id, its)
  for (const { path } of db.rows(diaryMediaTable, 'WHERE diary = ? AND deleted = 0', id)) {
    const name = storedName(path)
    if (name && !existsSync(join(db.imageFolder, name))) db.update(diaryMediaTable, removed, 'path = ?', path)
  }
}

interface Place {
  readonly id: string
  /** Whether the diary had the entry before. */
  readonly isKnown: boolean
}

function addComments(
  db: AppDb,
  { id: diary, isKnown }: Place,
  { entry, mediasOfComments }: ReadyEntry,
  updateTime: Millis,
): void {
  // An exported text doesn't tell the blanks at the end of one.
  const isSaid = 'SELECT 1 FROM vomo_diary_comment WHERE diary = ? AND trim(comment, ?) = trim(?, ?)'
  const blanks = ' \t\n'
  for (const comment of entry.comments ?? []) {
    if (isKnown && db.get(isSaid, diary, blanks, comment.comment, blanks)) continue
    const medias = mediasOfComments.get(comment.id) ?? []
    db.insertIfMissing(diaryComment, commentRow(comment, diary, medias.length, updateTime))
    addMedias(db, { diary: null, comment: comment.id }, medias, comment.time, updateTime)
  }
}

function addTags(db: AppDb, { id: pieceId, isKnown }: Place, { entry, tagIds }: ReadyEntry): void {
  // Also one that was taken off here: it stays off. The plus keeps the database from looking through all that have the tag.
  const hadIt = 'SELECT 1 FROM vomo_diary_piece_tag_rel WHERE piece_id = ? AND +tag_id = ?'
  for (const [position, tagId] of tagIds.entries()) {
    if (isKnown && db.get(hadIt, pieceId, tagId)) continue
    db.insertIfMissing(diaryPieceTagRel, tagRow(pieceId, entry, tagId, position))
  }
}

/** What new words don't touch: whatever the other diary doesn't tell, and that nobody may read them here. */
function keptOf({ blur, date, time, createTime, ...known }: DiaryPieceData, entry: ImportedEntry) {
  return {
    blur,
    mood: entry.mood || known.mood,
    weather: entry.weather || known.weather,
    location: entry.location || known.location,
    ...(entry.createTime === undefined && { date, time, createTime }),
  }
}

function addMedias(
  db: AppDb,
  owner: MediaOwner,
  medias: readonly KeptMedia[],
  createTime: Millis,
  updateTime: Millis,
): void {
  const paths = new Set<string>()
  for (const row of mediaRows(owner, medias, createTime, updateTime)) {
    const stored = row.path
    // Nearly always the path is free, and to ask first takes half as long again.
    if (paths.has(stored) || !db.insertIfMissing(diaryMediaTable, row)) {
      row.path = uniquePath(db, stored, owner, paths)
      db.insertIfMissing(diaryMediaTable, row)
    }
    paths.add(row.path)
  }
}
