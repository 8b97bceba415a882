import type { DataChange } from '#common/tables/data_change.ts'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import { diaryTag } from '#common/tables/diary_tag.ts'
import { diaryTemplate } from '#common/tables/diary_template.ts'
import { diaryTheme } from '#common/tables/diary_theme.ts'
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
  const speak = () => {
    const change = { tables: [...tables], diaries: diaries.size > mostDiaries ? null : [...diaries] }
    tables = new Set()
    diaries = new Set()
    tell(change)
  }
  db.define('note_change', (table, diary) => {
    if (tables.size === 0) setImmediate(speak)
    tables.add(String(table))
    if (typeof diary === 'string' && diaries.size <= mostDiaries) diaries.add(diary)
    return null
  })
  for (const [{ sqlName }, column] of reported) {
    for (const [deed, row] of [
      ['INSERT', 'NEW'],
      ['UPDATE', 'NEW'],
      ['DELETE', 'OLD'],
    ]) {
      db.run(
        `CREATE TEMP TRIGGER note_${deed}_${sqlName} AFTER ${deed} ON main.${sqlName}
         BEGIN SELECT note_change('${sqlName}', ${column ? `${row}.${column}` : 'NULL'}); END`,
      )
    }
  }
}
