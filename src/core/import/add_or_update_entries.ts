import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { diaryComment } from '#common/tables/comment_table.ts'
import { type DiaryPieceData, diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { countMediasAndComments } from '#core/db/entries/count_medias_and_comments.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import { setDeletionState } from '#core/db/entries/set_deletion_state.ts'
import { fileNameFromMediaPath } from '#core/db/media/file_name_from_media_path.ts'
import { type MediaOwner, uniqueMediaPath } from '#core/db/media/unique_media_path.ts'
import {
  changeRecordsOf,
  commentRow,
  entryRow,
  isTextReplaceable,
  mediaRows,
  type PreparedEntry,
  sourceChangeTime,
  tagRelationRow,
} from './entry_rows.ts'
import type { ImportedChange, ImportedChanges } from './imported_changes.ts'
import type { ImportedEntry } from './imported_entry.ts'
import { markMediaShownInText } from './mark_media_shown_in_text.ts'
import type { CopiedMedia } from './media_importer.ts'

export interface AddOptions {
  /**
   * Name of the other app. It is put before an id that a different entry already has, since two apps may both number their
   * entries from 1.
   */
  readonly source: string
  readonly updateTime: Instant
  /** Ids of the entries that this import has written so far, with the times of their last changes in the other app. */
  readonly written: Map<string, number>
  readonly changes: ImportedChanges
}

/**
 * Returns the id for an imported entry, and its current row if there is one. If the text was changed in this diary and later in
 * the other app too, both versions stay: the imported one becomes an entry of its own.
 */
export function resolveEntryId(db: AppDb, entry: ImportedEntry, { source, changes, written }: AddOptions) {
  const { id, createTime, isIdFromText = createTime === undefined } = entry
  // Entries with the same text count as one, even if their creation times differ: the date may have been changed in the other
  // app, or the source has no time zone and the user has moved to another one.
  const hasSameText = ({ event }: DiaryPieceData) => entry.wordCount > 0 && event === entry.event
  const isConflict = (known: DiaryPieceData) =>
    sourceChangeTime(entry) > known.updateTime &&
    !written.has(known.id) &&
    changes.hasLocalText(known, entry.updateTime === undefined)
  for (const candidateId of [id, `${source}_${id}`]) {
    const known = db.row(diaryPiece, 'WHERE id = ?', candidateId)
    if (!known || isIdFromText || isDeletedForGood(known) || hasSameText(known))
      return { id: candidateId, known }
    if (known.createTime === createTime && !isConflict(known)) return { id: candidateId, known }
  }
  const candidateId = `${source}_${id}_${createTime}`
  return { id: candidateId, known: db.row(diaryPiece, 'WHERE id = ?', candidateId) }
}

/** Whether the user has deleted the entry for good. If it is imported again, it gets only what the archive contains. */
const isDeletedForGood = ({ deletedTime }: DiaryPieceData) => deletedTime > 0

/**
 * Writes entries with their media, comments and tags in one transaction. If an entry exists already, it is restored from the
 * recycle bin and gets the media, comments and tags that it lacks. Its text is replaced only if it was changed later in the
 * other app than here.
 */
export function addOrUpdateEntries(db: AppDb, entries: readonly PreparedEntry[], options: AddOptions): void {
  db.transaction(() => {
    const changes = entries.flatMap((ready) => addEntry(db, ready, options))
    options.changes.record(options.updateTime, changes)
  })
}

function addEntry(db: AppDb, ready: PreparedEntry, options: AddOptions): ImportedChange[] {
  const { entry, medias } = ready
  const { updateTime } = options
  const newRow = entryRow(entry, entry.id, updateTime)
  // Inserts the entry without searching for it first. Nearly all entries are new, and the search would take as long as the
  // insertion.
  const isNew = db.insertIfMissing(diaryPiece, newRow)
  const { id, known } = isNew ? { id: entry.id } : resolveEntryId(db, entry, options)
  const row = { ...newRow, id }
  const changed = sourceChangeTime(entry)
  const writtenVersion = options.written.get(id)
  // An archive may contain the same entry in several files, one for each device. If this import has already written the entry,
  // the version that was changed last in the other app is kept.
  const isLater = (known: DiaryPieceData) =>
    isDeletedForGood(known) ||
    changed > known.updateTime ||
    (isTextReplaceable(entry) &&
      known.event !== entry.event &&
      options.changes.isStillEarlier(known, entry.changeTime))
  const isNewer = known && (writtenVersion === undefined ? isLater(known) : changed >= writtenVersion)
  if (!known || isNewer) options.written.set(id, changed)
  if (!known && !isNew) db.insert(diaryPiece, row)
  if (known?.deleted) setDeletionState(db, id, 'home', now())
  if (known && isDeletedForGood(known)) markLocalAdditionsDeleted(db, id, entry)
  if (isNewer)
    db.update(diaryPiece, { ...row, ...(!isDeletedForGood(known) && keptFields(known, entry)) }, 'id = ?', id)
  addMedias(db, { diary: id, comment: null }, medias, entry.createTime ?? entry.time, updateTime)
  const target = { id, isKnown: known !== undefined }
  addComments(db, target, ready, updateTime)
  addTags(db, target, ready)
  if (isNewer) markMediaShownInText(db, id, updateTime)
  const addedCount = medias.length + (entry.comments?.length ?? 0)
  if (isNewer || (known && addedCount > 0))
    db.update(diaryPiece, countMediasAndComments(db, id), 'id = ?', id)
  return !known || isNewer ? changeRecordsOf(entry, id) : []
}

/**
 * Marks comments and photos as deleted that an entry had before the user deleted it for good: comments that the archive doesn't
 * have, and photos whose files were deleted with the entry.
 */
function markLocalAdditionsDeleted(db: AppDb, id: string, { comments = [] }: ImportedEntry): void {
  const removed = { deleted: true, updateTime: now() }
  const importedIds = JSON.stringify(comments.map((comment) => comment.id))
  db.update(diaryComment, removed, `diary = ? AND deleted = 0 AND id NOT ${inJsonArray}`, id, importedIds)
  for (const { path } of db.rows(diaryMediaTable, 'WHERE diary = ? AND deleted = 0', id)) {
    const name = fileNameFromMediaPath(path)
    if (name && !existsSync(join(db.imageFolder, name))) db.update(diaryMediaTable, removed, 'path = ?', path)
  }
}

interface TargetEntry {
  readonly id: string
  /** Whether the database already has this entry, perhaps with the same comments and tags. */
  readonly isKnown: boolean
}

function addComments(
  db: AppDb,
  { id: diary, isKnown }: TargetEntry,
  { entry, mediasOfComments }: PreparedEntry,
  updateTime: Instant,
): void {
  // An exported comment has lost the whitespace at its end. So the search for the same comment in the database ignores
  // whitespace there.
  const findSameComment = 'SELECT 1 FROM vomo_diary_comment WHERE diary = ? AND trim(comment, ?) = trim(?, ?)'
  const whitespace = ' \t\n'
  for (const comment of entry.comments ?? []) {
    if (isKnown && db.get(findSameComment, diary, whitespace, comment.comment, whitespace)) continue
    const medias = mediasOfComments.get(comment.id) ?? []
    db.insertIfMissing(diaryComment, commentRow(comment, diary, medias.length, updateTime))
    addMedias(db, { diary: null, comment: comment.id }, medias, comment.time, updateTime)
  }
}

function addTags(db: AppDb, { id: pieceId, isKnown }: TargetEntry, { entry, tagIds }: PreparedEntry): void {
  // The query also finds a tag that the user has removed from the entry: it stays removed. The plus sign before `tag_id` keeps
  // SQLite from using its index and reading all entries with that tag.
  const findTagRelation = 'SELECT 1 FROM vomo_diary_piece_tag_rel WHERE piece_id = ? AND +tag_id = ?'
  for (const [position, tagId] of tagIds.entries()) {
    if (isKnown && db.get(findTagRelation, pieceId, tagId)) continue
    db.insertIfMissing(diaryPieceTagRel, tagRelationRow(pieceId, entry, tagId, position))
  }
}

/**
 * Returns the fields of an existing entry that stay when a newer version is imported: whether it is blurred, and everything
 * that the other app doesn't provide.
 */
function keptFields({ blur, date, time, createTime, ...known }: DiaryPieceData, entry: ImportedEntry) {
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
  medias: readonly CopiedMedia[],
  createTime: Instant,
  updateTime: Instant,
): void {
  const paths = new Set<string>()
  for (const row of mediaRows(owner, medias, createTime, updateTime)) {
    const stored = row.path
    // Inserts the row of a media file without checking first whether another row has its path. That is rare, and the check
    // would make the import of media take half as long again.
    if (paths.has(stored) || !db.insertIfMissing(diaryMediaTable, row)) {
      row.path = uniqueMediaPath(db, stored, owner, paths)
      db.insertIfMissing(diaryMediaTable, row)
    }
    paths.add(row.path)
  }
}
