import { existsSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { Instant } from '#common/time/instant.ts'
import { updateMediasAndComments } from '#core/db/entries/set_deletion_state.ts'
import { fileNameFromMediaPath } from '#core/db/media/file_name_from_media_path.ts'
import { resolvePathConflict } from '#core/db/media/resolve_path_conflict.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { copyNewerRows, copyNewerTagLinks, isNewerEntry } from './copy_newer_rows.ts'
import { copyMissingCrdtHistories, recordEditsBeforeMerge } from './crdt_history_table.ts'
import { findDeletedWithUnseenAdditions, returnToRecycleBin } from './deleted_with_unseen_additions.ts'
import { deleteSharedTextsAfter, lastSharedTextRowId } from './last_shared_texts.ts'
import { lastWriteWinsTables } from './last_write_wins_tables.ts'
import { findConflictingTexts, mergeConflictingTexts } from './merge_conflicting_texts.ts'
import {
  findDuplicateMedia,
  mergeDuplicateMedia,
  mergeMediaRenamedOnBothDevices,
} from './merge_duplicate_media.ts'
import { findFilesReplacedOnOneDevice, mergeFileReplacements } from './merge_file_replacements.ts'
import { reconcileDeletionsAndCounts } from './reconcile_deletions_and_counts.ts'
import type { AttachedTable } from './with_attached_diary.ts'

/** An entry that one device has deleted, and that the other one has changed later. */
interface DeletedEarlier {
  readonly id: string
  readonly deletedAt: Instant
  readonly changedAt: Instant
}

const deletedEarlier = `
  SELECT ours.id, min(ours.update_time, theirs.update_time) AS deletedAt, max(ours.update_time, theirs.update_time) AS changedAt
  FROM main.vomo_diary_piece AS ours JOIN batch.vomo_diary_piece AS theirs ON theirs.id = ours.id
  WHERE ${isNewerEntry('theirs', 'ours')} AND ours.deleted = 1
    OR ${isNewerEntry('ours', 'theirs')} AND theirs.deleted = 1`

/**
 * SQL for media of this device whose path belongs to another entry or comment on the other device: both use the same web link,
 * or different files with the same name.
 */
const mediaWithTakenPath = `
  JOIN batch.diary_media AS theirs ON theirs.path = diary_media.path
  WHERE (theirs.update_time > diary_media.update_time OR theirs.deleted = 0 AND theirs.path NOT GLOB 'http*://*')
    AND coalesce(nullif(theirs.diary, ''), theirs.comment) <> coalesce(nullif(diary_media.diary, ''), diary_media.comment)`

/**
 * SQL conditions for the rows of each table: first for rows that belong to the entries of a batch, then for rows that belong to
 * no entry.
 */
const rowConditions: Readonly<Record<AttachedTable, readonly [ofEntries: string, ofNone: string]>> = {
  vomo_diary_piece: ['id IN entry_ids', 'false'],
  vomo_diary_comment: ['diary IN entry_ids', 'false'],
  diary_media: [
    'diary IN entry_ids OR comment IN comments',
    "(diary IS NULL OR diary = '') AND coalesce(comment, '') NOT IN (SELECT id FROM source.vomo_diary_comment)",
  ],
  vomo_diary_piece_tag_rel: ['piece_id IN entry_ids', 'false'],
  diary_entry_history: ['id IN entry_ids OR id IN comments', 'false'],
  vomo_diary_tag: ['false', 'true'],
  vomo_diary_template: ['false', 'true'],
  vomo_diary_theme: ['false', 'true'],
}

const entryTables = [diaryPiece, diaryComment, diaryMediaTable, diaryPieceTagRel]

/**
 * Returns SQL for the rows of a table that belong to a batch of entries. Its only placeholder gets a JSON array of entry ids.
 */
const selectBatch = (table: AttachedTable, condition: string) => `
  WITH entry_ids AS (SELECT value FROM json_each(?)),
    comments AS (SELECT id FROM source.vomo_diary_comment WHERE diary IN entry_ids)
  SELECT * FROM source.${table} WHERE ${condition}`

/**
 * Merges a batch of entries from the attached database (see `withAttachedDiary`) with their media, comments and tag links.
 * Without `ids`, merges the rows that belong to no entry, such as templates. SQLite compares the rows, so they needn't be
 * loaded.
 */
export function mergeBatch(here: TableStore, ids?: readonly string[]): void {
  const renamedPaths = here.transactionWithoutFsync(() => {
    for (const [table, [ofEntries, ofNone]] of Object.entries(rowConditions)) {
      here.run(`DELETE FROM batch.${table}`)
      const select = selectBatch(table as AttachedTable, ids ? ofEntries : ofNone)
      here.run(`INSERT INTO batch.${table} ${select}`, JSON.stringify(ids ?? []))
    }
    return merge(here)
  })
  for (const [path, own] of renamedPaths) removeFileAtOldPath(here, path, own)
}

/**
 * Copies entries that are missing here from the other device's database, with their media, comments and tag links, without
 * comparing rows. If a row with the same key exists here already, copies nothing and returns false.
 */
export function copyMissingEntries(here: TableStore, ids: readonly string[]): boolean {
  const entryIds = JSON.stringify(ids)
  try {
    here.transactionWithoutFsync(() => {
      const lastSharedText = lastSharedTextRowId(here)
      for (const { sqlName, columns } of entryTables) {
        const names = columns.map((column) => `"${column.sqlName}"`)
        const [ofEntries] = rowConditions[sqlName as AttachedTable]
        here.run(
          `INSERT INTO main.${sqlName} (${names}) SELECT ${names} FROM (${selectBatch(sqlName as AttachedTable, ofEntries)})`,
          entryIds,
        )
      }
      here.run(
        `INSERT INTO main.diary_entry_history ${selectBatch('diary_entry_history', rowConditions.diary_entry_history[0])}`,
        entryIds,
      )
      // `reconcileDeletionsAndCounts` updates the entries that it finds in `batch`, so put the copied entries there.
      for (const table of Object.keys(rowConditions)) here.run(`DELETE FROM batch.${table}`)
      here.run('INSERT INTO batch.vomo_diary_piece (id) SELECT value FROM json_each(?)', entryIds)
      reconcileDeletionsAndCounts(here)
      deleteSharedTextsAfter(here, lastSharedText)
    })
    return true
  } catch (error) {
    if (String((error as { code?: unknown }).code).startsWith('SQLITE_CONSTRAINT')) return false
    throw error
  }
}

/**
 * Merges the rows of the current batch. Returns the old and the new path of each photo or other media that got another path.
 */
function merge(here: TableStore): ReadonlyMap<string, string> {
  // Read what only the rows of this device contain, before newer rows from the other device replace them.
  const fromSameBackup = recordEditsBeforeMerge(here)
  const lastSharedText = lastSharedTextRowId(here)
  const entries = here.all<DeletedEarlier>(deletedEarlier)
  const duplicateImports = findDuplicateMedia(here)
  const ours = here.rows(diaryMediaTable, mediaWithTakenPath)
  const conflicts = findConflictingTexts(here)
  const withUnseenAdditions = findDeletedWithUnseenAdditions(here)
  const files = findFilesReplacedOnOneDevice(here)

  for (const { path } of ours) here.run('DELETE FROM diary_media WHERE path = ?', path)
  for (const table of lastWriteWinsTables) copyNewerRows(here, table)
  copyNewerTagLinks(here)
  mergeFileReplacements(here, files)
  const renamedPaths = new Map(ours.map((row) => [row.path, resolvePathConflict(here, row)]))
  const replacedPaths = mergeDuplicateMedia(here, duplicateImports, renamedPaths)
  mergeMediaRenamedOnBothDevices(here)
  restoreDeletedWithEntry(here, entries)
  reconcileDeletionsAndCounts(here)
  deleteSharedTextsAfter(here, lastSharedText)
  for (const id of withUnseenAdditions) returnToRecycleBin(here, id)

  // Each copied entry or comment has the text of one device only. Now merge the texts of both devices.
  mergeConflictingTexts(here, conflicts, fromSameBackup)
  copyMissingCrdtHistories(here)
  return new Map([...replacedPaths, ...renamedPaths])
}

function restoreDeletedWithEntry(here: TableStore, entries: readonly DeletedEarlier[]): void {
  // Restores media and comments that were deleted only because their entry was. One device has changed the entry after the
  // other had deleted it, and the later change wins. If that change was a deletion too, `reconcileDeletionsAndCounts` deletes
  // them again, with its time.
  for (const { id, deletedAt, changedAt } of entries) {
    updateMediasAndComments(
      here,
      id,
      { deleted: false, updateTime: changedAt },
      'deleted = 1 AND update_time = ?',
      deletedAt,
    )
  }
}

/**
 * Deletes the file at the old path of a photo that got another path. If the old path now belongs to a different photo, that
 * photo's file will be downloaded from the other device.
 */
function removeFileAtOldPath(db: TableStore, path: string, own: string): void {
  const [old, file] = [path, own].map((name) => join(db.imageFolder, fileNameFromMediaPath(name))) as [
    string,
    string,
  ]
  if (old === db.imageFolder || old === file || !existsSync(file)) return
  db.beforeFilesDeleted([old])
  rmSync(old, { force: true })
}
