import { setImmediate as nextTurn } from 'node:timers/promises'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { type DiaryMediaTableData, diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryTag } from '#common/tables/diary_tag.ts'
import { diaryTemplate } from '#common/tables/diary_template.ts'
import { diaryTheme } from '#common/tables/diary_theme.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { updateBelongings } from '#core/db/entries/move_diary.ts'
import { ownPath } from '#core/db/media/own_path.ts'
import { takeHistories, writeHistories, writeHistoriesOfCopy } from './entry_histories.ts'
import { entriesApart, joinWritten, writtenApart } from './join_written.ts'
import { changedIds, forgetTaken } from './known_texts.ts'
import { settle } from './settle.ts'
import { takeNewer, takeNewerRels } from './take_newer.ts'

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
  WHERE theirs.update_time > diary_media.update_time
    AND coalesce(nullif(theirs.diary, ''), theirs.comment) <> coalesce(nullif(diary_media.diary, ''), diary_media.comment)`

/** An entry with all that belongs to it: how each table knows the entries of a part. */
const partOf = {
  vomo_diary_piece: 'id IN part',
  vomo_diary_comment: 'diary IN part',
  diary_media: 'diary IN part OR comment IN comments',
  vomo_diary_piece_tag_rel: 'piece_id IN part',
  diary_entry_history: 'id IN part OR id IN comments',
  vomo_diary_tag: 'false',
  vomo_diary_template: 'false',
  vomo_diary_theme: 'false',
}

/** Both sides may have written in each, which takes some milliseconds. */
const entriesAtOnce = 10

/**
 * Takes over from another device's diary whatever is newer there, row by row. Nothing that only this one has goes. The
 * other file is attached, so that the rows that both know are compared without being read.
 */
export function mergeDiary(here: AppDb, there: AppDb, joined: readonly string[] = []): void {
  writeHistories(there)
  attached(here, 'there', there.path, () => here.transaction(() => merge(here, { joined })))
}

/**
 * The same where thousands of entries may have been written on: a few at a time, as if a device had told of no others, so
 * that nobody who writes meanwhile has to wait. `onPart` is called after each change to the diary.
 */
export async function mergeInParts(here: AppDb, there: AppDb, onPart: () => void): Promise<void> {
  for (const db of [there, here]) await writeHistoriesOfCopy(db, db)
  const ids = attached(here, 'there', there.path, () => entriesApart(here))
  for (let from = 0; from < ids.length; from += entriesAtOnce) {
    const part = JSON.stringify(ids.slice(from, from + entriesAtOnce))
    attached(here, 'whole', there.path, () =>
      attached(here, 'there', ':memory:', () => mergePart(here, part)),
    )
    onPart()
    await nextTurn()
  }
  mergeDiary(here, there, ids)
  onPart()
}

function attached<Result>(db: AppDb, name: string, path: string, work: () => Result): Result {
  db.run(`ATTACH ? AS ${name}`, path)
  try {
    return work()
  } finally {
    db.run(`DETACH ${name}`)
  }
}

function mergePart(here: AppDb, ids: string): void {
  for (const [table, isPart] of Object.entries(partOf)) {
    here.run(
      `CREATE TABLE there.${table} AS WITH part AS (SELECT value FROM json_each(?)),
         comments AS (SELECT id FROM whole.vomo_diary_comment WHERE diary IN part)
       SELECT * FROM whole.${table} WHERE ${isPart}`,
      ids,
    )
  }
  here.transaction(() => merge(here, { isPart: true }))
}

interface Step {
  readonly isPart?: boolean
  /** The entries that have all words of the other diary by now. */
  readonly joined?: readonly string[]
}

function merge(here: AppDb, { isPart = false, joined = [] }: Step): void {
  const entries = here.all<DeletedEarlier>(deletedEarlier)
  const ours = here.rows(diaryMediaTable, displaced)
  const changedHere = changedIds(here)
  writeHistories(here)
  const apart = writtenApart(here, joined)
  const tables = [diaryPiece, diaryTag, diaryTemplate, diaryTheme, diaryComment, diaryMediaTable]
  const taken = tables.reduce((sum, table) => sum + takeNewer(here, table), takeNewerRels(here))
  if (taken > 0) bringTogether(here, ours, entries)
  if (!isPart) settle(here)
  forgetTaken(here, changedHere)
  joinWritten(here, apart)
  takeHistories(here)
}

function bringTogether(
  here: AppDb,
  ours: readonly DiaryMediaTableData[],
  entries: readonly DeletedEarlier[],
): void {
  for (const row of ours) {
    const path = ownPath(here, row.path, row, new Set())
    here.upsert(diaryMediaTable, { ...row, path }, 'excluded.update_time > diary_media.update_time')
  }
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
