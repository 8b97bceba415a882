import type { DataChange } from '#common/tables/data_change.ts'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import { diaryTag } from '#common/tables/diary_tag.ts'
import { diaryTemplate } from '#common/tables/diary_template.ts'
import { diaryTheme } from '#common/tables/diary_theme.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { Connection } from './connection.ts'

/** Each table with its column that names an entry. */
const reported = [
  [diaryPiece, 'id'],
  [diaryPieceTagRel, 'piece_id'],
  [diaryComment, 'diary'],
  [diaryMediaTable, 'diary'],
  [diaryTag, null],
  [diaryTemplate, null],
  [diaryTheme, null],
] as const

/** An import or a merge changes more than anybody could look at one by one. */
const mostDiaries = 200

/**
 * Tells what was written over this connection, whichever code or SQL wrote it. Transactions begin and end without a
 * pause, so the next turn of the event loop comes after the commit. Work that was undone may be told too.
 */
export function reportChanges(db: Connection, tell: (change: DataChange) => void): void {
  let tables = new Set<string>()
  let diaries = new Set<string>()
  let leftDays = new Set<DayMs>()
  const speak = () => {
    if (!db.isOpen) return
    const isMany = diaries.size > mostDiaries
    const change = {
      tables: [...tables],
      diaries: isMany ? null : [...diaries],
      leftDays: isMany ? [] : [...leftDays],
    }
    tables = new Set()
    diaries = new Set()
    leftDays = new Set()
    tell(change)
  }
  db.define('note_change', (table, diary, leftDay) => {
    if (tables.size === 0) setImmediate(speak)
    tables.add(String(table))
    if (diaries.size > mostDiaries) return null
    if (typeof diary === 'string') diaries.add(diary)
    if (typeof leftDay === 'number') leftDays.add(leftDay as DayMs)
    return null
  })
  const ofEntries = reported.flatMap(([{ sqlName }, column]) => (column ? sqlName : []))
  db.onAdded = () => tell({ tables: ofEntries, diaries: null, leftDays: [] })
  for (const [{ sqlName }, column] of reported) {
    for (const [deed, row] of [
      ['INSERT', 'NEW'],
      ['UPDATE', 'NEW'],
      ['DELETE', 'OLD'],
    ]) {
      db.run(
        `CREATE TEMP TRIGGER note_${deed}_${sqlName} AFTER ${deed} ON main.${sqlName}
         BEGIN SELECT note_change('${sqlName}', ${column ? `${row}.${column}` : 'NULL'}, NULL); END`,
      )
    }
  }
  db.run(
    `CREATE TEMP TRIGGER note_left_day AFTER UPDATE OF date ON main.vomo_diary_piece WHEN OLD.date <> NEW.date
     BEGIN SELECT note_change('vomo_diary_piece', NEW.id, OLD.date); END`,
  )
}
