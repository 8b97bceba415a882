import { diaryComment } from '#common/tables/diary_comment.ts'
import { type DiaryMediaTableData, diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryTag } from '#common/tables/diary_tag.ts'
import { diaryTemplate } from '#common/tables/diary_template.ts'
import { diaryTheme } from '#common/tables/diary_theme.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { isOneOf } from '#core/db/entries/entry_conditions.ts'
import { updateBelongings } from '#core/db/entries/move_diary.ts'
import { ownPath } from '#core/db/media/own_path.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { mergedRels } from './merge_rels.ts'
import { newerRows } from './newer_rows.ts'
import { settle } from './settle.ts'

interface Entry {
  readonly id: string
  readonly deleted: number
  readonly time: Millis
}

interface Belonging {
  readonly diary: string | null
  readonly deleted: boolean
  readonly updateTime: Millis
}

/**
 * Takes over from another device's diary whatever is newer there, row by row. Nothing that only this diary has goes.
 *
 * What was deleted together with its entry follows the entry, since nobody has deleted it for itself: where the other
 * device's word on the entry is the later one, its photos and comments come home with it, or lie in the recycle bin
 * under the later time.
 */
export function mergeDiary(here: AppDb, there: AppDb): void {
  here.transaction(() => {
    const ours = entriesOf(here)
    const theirs = entriesOf(there)
    const [diaries, comments, medias] = [
      newerRows(here, there, diaryPiece),
      newerRows(here, there, diaryComment),
      newerRows(here, there, diaryMediaTable),
    ]
    for (const { id } of diaries) {
      const [before, after] = [ours.get(id), theirs.get(id)]
      if (!before?.deleted || !after) continue
      const changes = { deleted: false, updateTime: after.time }
      updateBelongings(here, id, changes, 'deleted = 1 AND update_time = ?', before.time)
    }
    const following = <Row extends Belonging>(row: Row, diary: string | null | undefined): Row => {
      const [after, before] = [ours.get(diary ?? ''), theirs.get(diary ?? '')]
      const wentAlong = row.deleted && before?.deleted && before.time === row.updateTime
      return wentAlong && after && after.time > before.time
        ? { ...row, deleted: false, updateTime: after.time }
        : row
    }
    const diaryOf = diariesOfComments(there)
    const displaced = displacedBy(here, medias)
    here.add({
      diaries,
      comments: comments.map((row) => following(row, row.diary)),
      medias: medias.map((row) => following(row, row.diary || diaryOf.get(row.comment ?? ''))),
      rels: mergedRels(here, there),
      tags: newerRows(here, there, diaryTag),
      templates: newerRows(here, there, diaryTemplate),
      themes: newerRows(here, there, diaryTheme),
    })
    for (const row of displaced) {
      const path = ownPath(here, row.path, row, new Set())
      here.upsert(diaryMediaTable, { ...row, path }, 'excluded.update_time > diary_media.update_time')
    }
    settle(here)
  })
}

/** The same picture of the web, or files of the same name, may stand in another entry here: that one keeps it too. */
function displacedBy(here: TableStore, medias: readonly DiaryMediaTableData[]): DiaryMediaTableData[] {
  const ownerOf = new Map(medias.map(({ path, diary, comment }) => [path, diary || comment]))
  return here
    .rows(diaryMediaTable, `WHERE path ${isOneOf}`, JSON.stringify([...ownerOf.keys()]))
    .filter(({ path, diary, comment }) => (diary || comment) !== ownerOf.get(path))
}

function entriesOf(db: TableStore): Map<string, Entry> {
  const entries = db.all<Entry>('SELECT id, deleted, update_time AS time FROM vomo_diary_piece')
  return new Map(entries.map((entry) => [entry.id, entry]))
}

function diariesOfComments(db: TableStore): Map<string, string> {
  const comments = db.all<{ id: string; diary: string }>('SELECT id, diary FROM vomo_diary_comment')
  return new Map(comments.map(({ id, diary }) => [id, diary]))
}
