import { diaryComment } from '#common/tables/comment_table.ts'
import type { DataChange } from '#common/tables/data_change.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { diaryTag } from '#common/tables/tag_table.ts'
import { diaryTemplate } from '#common/tables/template_table.ts'
import { diaryTheme } from '#common/tables/theme_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Connection } from './connection.ts'

/** Each table whose changes are reported, with the column that holds an entry's id. Null if its rows belong to no entry. */
const reportedTables = [
  [diaryPiece, 'id'],
  [diaryPieceTagRel, 'piece_id'],
  [diaryComment, 'diary'],
  [diaryMediaTable, 'diary'],
  [diaryTag, null],
  [diaryTemplate, null],
  [diaryTheme, null],
] as const

/**
 * Maximum number of changed entries of which the page gets the ids. If there are more, it is only told that entries have
 * changed.
 */
const maxDiaries = 200

/**
 * Calls `onChange` after each commit with what was written over this database connection, by whatever code or SQL. A
 * transaction runs synchronously, so the next turn of the event loop comes after its commit. Changes that were rolled back may
 * be reported too.
 */
export function reportChanges(db: Connection, onChange: (change: DataChange) => void): void {
  let tables = new Set<string>()
  let diaries = new Set<string>()
  let leftDays = new Set<CalendarDay>()
  const report = () => {
    if (!db.isOpen) return
    const isMany = diaries.size > maxDiaries
    const change = {
      tables: [...tables],
      diaries: isMany ? null : [...diaries],
      leftDays: isMany ? [] : [...leftDays],
    }
    tables = new Set()
    diaries = new Set()
    leftDays = new Set()
    onChange(change)
  }
  db.defineFunction('note_change', (table, diary, leftDay) => {
    if (tables.size === 0) setImmediate(report)
    tables.add(String(table))
    if (diaries.size > maxDiaries) return null
    if (typeof diary === 'string') diaries.add(diary)
    if (typeof leftDay === 'number') leftDays.add(leftDay as CalendarDay)
    return null
  })
  const entryTables = reportedTables.flatMap(([{ sqlName }, column]) => (column ? sqlName : []))
  db.onRowsInserted = () => onChange({ tables: entryTables, diaries: null, leftDays: [] })
  for (const [{ sqlName }, column] of reportedTables) {
    for (const [operation, row] of [
      ['INSERT', 'NEW'],
      ['UPDATE', 'NEW'],
      ['DELETE', 'OLD'],
    ]) {
      db.run(
        `CREATE TEMP TRIGGER note_${operation}_${sqlName} AFTER ${operation} ON main.${sqlName}
         BEGIN SELECT note_change('${sqlName}', ${column ? `${row}.${column}` : 'NULL'}, NULL); END`,
      )
    }
  }
  db.run(
    `CREATE TEMP TRIGGER note_left_day AFTER UPDATE OF date ON main.vomo_diary_piece WHEN OLD.date <> NEW.date
     BEGIN SELECT note_change('vomo_diary_piece', NEW.id, OLD.date); END`,
  )
}
