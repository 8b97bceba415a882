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
import { takeHistories, writeHistories } from './entry_histories.ts'
import { joinWritten, writtenApart } from './join_written.ts'
import { changedTexts, forgetTaken } from './known_texts.ts'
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

/**
 * Takes over from another device's diary whatever is newer there, row by row. Nothing that only this one has goes. The
 * other file is attached, so that the rows that both know are compared without being read.
 */
export function mergeDiary(here: AppDb, there: AppDb): void {
  writeHistories(there)
  here.run('ATTACH ? AS there', there.path)
  try {
    here.transaction(() => merge(here))
  } finally {
    here.run('DETACH there')
  }
}

function merge(here: AppDb): void {
  const entries = here.all<DeletedEarlier>(deletedEarlier)
  const ours = here.rows(diaryMediaTable, displaced)
  const changedHere = changedTexts(here)
  writeHistories(here)
  const apart = writtenApart(here)
  const tables = [diaryPiece, diaryTag, diaryTemplate, diaryTheme, diaryComment, diaryMediaTable]
  const taken = tables.reduce((sum, table) => sum + takeNewer(here, table), takeNewerRels(here))
  if (taken > 0) bringTogether(here, ours, entries)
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
  settle(here)
}
