import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import type { Millis } from '#common/time/millis.ts'
import { updateBelongings } from '#core/db/entries/move_diary.ts'
import {
  removeFileAtOldPath,
  resolveMutualRenames,
  resolvePathConflict,
} from '#core/db/media/resolve_path_conflict.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { copyNewerRows, copyNewerTagLinks } from './copy_newer_rows.ts'
import { takeHistories, writeHistories } from './entry_histories.ts'
import { forgetNotesAfter, lastNote } from './last_shared_texts.ts'
import { lastWriteWinsTables } from './last_write_wins_tables.ts'
import { findConflicts, mergeConflicts } from './merge_conflicts.ts'
import { findDuplicateImports, mergeDuplicateImports } from './merge_duplicate_imports.ts'
import { reconcileRelations } from './reconcile_relations.ts'
import { applyReplacedFiles, findReplacedFiles } from './replaced_files.ts'
import type { MergedTable } from './with_attached_diary.ts'

/** An entry that one device has deleted, and on which the other one has the later word. */
interface DeletedEarlier {
  readonly id: string
  readonly wentIn: Millis
  readonly since: Millis
}

const deletedEarlier = `
  SELECT ours.id, min(ours.update_time, theirs.update_time) AS wentIn, max(ours.update_time, theirs.update_time) AS since
  FROM main.vomo_diary_piece AS ours JOIN there.vomo_diary_piece AS theirs ON theirs.id = ours.id
  WHERE ours.update_time < theirs.update_time AND ours.deleted = 1
    OR theirs.update_time < ours.update_time AND theirs.deleted = 1`

/** The same picture of the web, or files of the same name, stand in an entry here and in another one there. */
const displaced = `
  JOIN there.diary_media AS theirs ON theirs.path = diary_media.path
  WHERE (theirs.update_time > diary_media.update_time OR theirs.deleted = 0 AND theirs.path NOT GLOB 'http*://*')
    AND coalesce(nullif(theirs.diary, ''), theirs.comment) <> coalesce(nullif(diary_media.diary, ''), diary_media.comment)`

/** How each table knows what belongs to an entry, and what belongs to none. */
const rows: Readonly<Record<MergedTable, readonly [ofEntries: string, ofNone: string]>> = {
  vomo_diary_piece: ['id IN part', 'false'],
  vomo_diary_comment: ['diary IN part', 'false'],
  diary_media: [
    'diary IN part OR comment IN comments',
    "(diary IS NULL OR diary = '') AND coalesce(comment, '') NOT IN (SELECT id FROM whole.vomo_diary_comment)",
  ],
  vomo_diary_piece_tag_rel: ['piece_id IN part', 'false'],
  diary_entry_history: ['id IN part OR id IN comments', 'false'],
  vomo_diary_tag: ['false', 'true'],
  vomo_diary_template: ['false', 'true'],
  vomo_diary_theme: ['false', 'true'],
}

const tablesOfEntries = [diaryPiece, diaryComment, diaryMediaTable, diaryPieceTagRel]

/** The part of a table, by the ids of its entries. */
const partOf = (table: MergedTable, ofWhich: string) => `
  WITH part AS (SELECT value FROM json_each(?)),
    comments AS (SELECT id FROM whole.vomo_diary_comment WHERE diary IN part)
  SELECT * FROM whole.${table} WHERE ${ofWhich}`

/**
 * Adds entries that ours has not, with all that belongs to them, as they are. Answers false, and adds none, where ours knows
 * something of them all the same.
 */
export function addPart(here: TableStore, ids: readonly string[]): boolean {
  const part = JSON.stringify(ids)
  try {
    here.repeatable(() => {
      const note = lastNote(here)
      for (const { sqlName, columns } of tablesOfEntries) {
        const names = columns.map((column) => `"${column.sqlName}"`)
        const [ofEntries] = rows[sqlName as MergedTable]
        here.run(
          `INSERT INTO main.${sqlName} (${names}) SELECT ${names} FROM (${partOf(sqlName as MergedTable, ofEntries)})`,
          part,
        )
      }
      here.run(
        `INSERT INTO main.diary_entry_history ${partOf('diary_entry_history', rows.diary_entry_history[0])}`,
        part,
      )
      // `reconcileRelations` counts and links the entries that stand in `there`.
      for (const table of Object.keys(rows)) here.run(`DELETE FROM there.${table}`)
      here.run('INSERT INTO there.vomo_diary_piece (id) SELECT value FROM json_each(?)', part)
      reconcileRelations(here)
      forgetNotesAfter(here, note)
    })
    return true
  } catch (error) {
    if (String((error as { code?: unknown }).code).startsWith('SQLITE_CONSTRAINT')) return false
    throw error
  }
}

/**
 * Merges some entries of the diary that is `withAttachedDiary` ours, with all that belongs to them; left out, what belongs to none. The
 * rows of both are compared by SQLite, without being read.
 */
export function mergePart(here: TableStore, ids?: readonly string[]): void {
  const gaveWay = here.repeatable(() => {
    for (const [table, [ofEntries, ofNone]] of Object.entries(rows)) {
      here.run(`DELETE FROM there.${table}`)
      const part = partOf(table as MergedTable, ids ? ofEntries : ofNone)
      here.run(`INSERT INTO there.${table} ${part}`, JSON.stringify(ids ?? []))
    }
    return merge(here)
  })
  for (const [path, own] of gaveWay) removeFileAtOldPath(here, path, own)
}

/** Answers which of our media have given way to others of the same name, and their own names. */
function merge(here: TableStore): ReadonlyMap<string, string> {
  // What only our rows tell, before later ones take their places.
  const twins = writeHistories(here)
  const note = lastNote(here)
  const entries = here.all<DeletedEarlier>(deletedEarlier)
  const twice = findDuplicateImports(here)
  const ours = here.rows(diaryMediaTable, displaced)
  const apart = findConflicts(here)
  const files = findReplacedFiles(here)

  for (const { path } of ours) here.run('DELETE FROM diary_media WHERE path = ?', path)
  for (const table of lastWriteWinsTables) copyNewerRows(here, table)
  copyNewerTagLinks(here)
  applyReplacedFiles(here, files)
  const gaveWay = new Map(ours.map((row) => [row.path, resolvePathConflict(here, row)]))
  const joined = mergeDuplicateImports(here, twice, gaveWay)
  resolveMutualRenames(here)
  bringTogether(here, entries)
  reconcileRelations(here)
  forgetNotesAfter(here, note)

  // A row is one device's alone. What both have written goes into it again.
  mergeConflicts(here, apart, twins)
  takeHistories(here)
  return new Map([...joined, ...gaveWay])
}

function bringTogether(here: TableStore, entries: readonly DeletedEarlier[]): void {
  // What was deleted together with its entry follows the entry, since nobody has deleted it for itself. Where the later
  // word is a deletion too, all of it goes in again.
  for (const { id, wentIn, since } of entries) {
    updateBelongings(
      here,
      id,
      { deleted: false, updateTime: since },
      'deleted = 1 AND update_time = ?',
      wentIn,
    )
  }
}
