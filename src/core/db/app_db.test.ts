/*
 * Checks how `AppDb` deletes, restores and overwrites rows, on a real database file. The helpers
 * build minimal rows whose times are 10, so that a later time in a row shows which call has
 * written it. Each test opens its own diary, adds rows, and compares what is stored after each
 * step.
 */
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { diaryTag } from '#common/tables/tag_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { AppDb } from './app_db.ts'

const at = (time: number) => time as Instant
const times = { createTime: at(10), updateTime: at(10) }

/**
 * Columns such as `star` and `deleted` are left out on purpose: tests add them where they matter,
 * and one checks what happens to a stored value when they are missing.
 */
const entry = (id: string) => ({
  id,
  event: '',
  thought: '',
  image: '',
  mood: '',
  weather: '',
  location: '',
  blur: false,
  date: 0 as CalendarDay,
  time: at(0),
  ...times,
})

/**
 * A media file belongs either to an entry or to a comment, so the type of `owner` demands exactly
 * one of the two in these calls.
 */
const media = (path: string, owner: { diary: string } | { comment: string }, deleted = false) => ({
  path,
  name: '',
  mediaType: 0,
  size: 0,
  position: 0,
  extra: '',
  deleted,
  ...owner,
  ...times,
})

const comment = (id: string, diary: string, deleted = false) => ({
  id,
  comment: '',
  diary,
  deleted,
  ...times,
})

async function openDiary(): Promise<AppDb> {
  return AppDb.open(join(await testFolder(), 'db.sqlite'))
}

test('restores a deleted entry with all its photos, comments and tags', async () => {
  const db = await openDiary()
  // Quotes and the SQL comment sign in the id would break a statement that had the id pasted into
  // its text.
  const id = "it's “mine”; --"
  db.add({
    diaries: [entry(id), entry('other')],
    medias: [
      media('photo', { diary: id }),
      media('removed photo', { diary: id }, true),
      media('photo of a comment', { comment: 'remark' }),
      media('removed photo of a comment', { comment: 'remark' }, true),
      media('photo of a removed comment', { comment: 'removed remark' }, true),
      media('photo of another entry', { diary: 'other' }),
    ],
    comments: [comment('remark', id), comment('removed remark', id, true), comment('elsewhere', 'other')],
    rels: [
      { id: 'kept', pieceId: id, tagId: 'a', createTime: at(10) },
      { id: 'taken off', pieceId: id, tagId: 'b', createTime: at(10), diaryDeleted: true, tagDeleted: true },
    ],
  })
  // Lists the undeleted rows of four tables. Entries whose id starts with `calvorin` are skipped,
  // so that only rows added by this test are compared.
  const live = () => [
    ...db.rows(diaryPiece, "WHERE deleted = 0 AND id NOT LIKE 'calvorin%'").map((row) => row.id),
    ...db.rows(diaryMediaTable, 'WHERE deleted = 0').map((row) => row.path),
    ...db.rows(diaryComment, 'WHERE deleted = 0').map((row) => row.id),
    ...db.rows(diaryPieceTagRel, 'WHERE diary_deleted = 0').map((row) => row.id),
  ]
  const before = live()

  db.diaryPieceDao.markDiariesDeleted([id], true, at(20))
  expect(live()).toEqual(['other', 'photo of another entry', 'elsewhere'])
  expect(db.row(diaryPiece, 'WHERE id = ?', id)).toMatchObject({ deletedTime: 0, updateTime: 20 })
  // Deleting an entry that is already deleted must change nothing, as after a second tap on the same button.
  db.diaryPieceDao.markDiariesDeleted([id], true, at(21))

  // `other` was never deleted, and restoring it along with the first entry must do no harm.
  db.diaryPieceDao.markDiariesDeleted([id, 'other'], false, at(30))
  expect(live()).toEqual(before)
  // The photo that went with the entry is back and carries the time of the restoration. The one
  // removed before keeps its time of 10, so neither call has touched it.
  expect(db.row(diaryMediaTable, "WHERE path = 'photo'")?.updateTime).toBe(30)
  expect(db.row(diaryMediaTable, "WHERE path = 'removed photo'")?.updateTime).toBe(10)
  db.close()
})

test('gives a deletion a later time than the entry, even if the clock is behind', async () => {
  const db = await openDiary()
  db.insert(diaryPiece, { ...entry('a'), updateTime: at(5000) })
  // The clock says 4000, but the entry was changed at 5000. The deletion is therefore stored one
  // `timeStep` after 5000.
  db.diaryPieceDao.markDiariesDeleted(['a'], true, at(4000))
  expect(db.row(diaryPiece, "WHERE id = 'a'")).toMatchObject({
    deleted: true,
    updateTime: 5000 + db.timeStep,
  })
  db.close()
})

test('overwrites stored rows, but writes nothing if one row is invalid', async () => {
  const db = await openDiary()
  const tag = { id: 'a', tag: 'winter', color: 0, ...times }
  db.add({ diaries: [{ ...entry('a'), mood: '🌧', star: 4.5 }], tags: [{ ...tag, pinPosition: 3 }] })

  // The cast gets a 2 past the type check, so that the table's own CHECK has to refuse it.
  const broken = { id: 'a', theme: '{}', position: 0, dark: 2 as unknown as boolean }
  expect(() => db.add({ diaries: [entry('a'), entry('b')], themes: [broken] })).toThrow('CHECK')
  // Both entries were valid, yet neither was written: `a` still has its mood, and `b` doesn't
  // exist.
  expect(db.rows(diaryPiece, "WHERE id IN ('a', 'b')").map((row) => row.mood)).toEqual(['🌧'])

  // When a row is written over a stored one, an entry keeps the columns that the new row leaves out. A tag is replaced as a
  // whole.
  db.add({ diaries: [entry('a')], tags: [tag] })
  // The new row names an empty `mood`, which replaces the old one, but no `star`, so 4.5 stays.
  expect(db.row(diaryPiece, "WHERE id = 'a'")).toMatchObject({ mood: '', star: 4.5 })
  // The new tag leaves out `pinPosition`, so the stored 3 falls back to 0.
  expect(db.rows(diaryTag)).toMatchObject([{ tag: 'winter', pinPosition: 0, latestUsedTime: 0 }])
  db.close()
})
