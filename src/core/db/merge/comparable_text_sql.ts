import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { userChosenColumns } from './entry_properties.ts'

/** SQL expressions that read what a merge needs of an entry or a comment. `row` is the alias of the table. */
interface ComparableText {
  readonly table: typeof diaryPiece | typeof diaryComment
  /** SQL for the text, in the JSON format of an entry's body. Plain texts of comments are converted to it. */
  textSql(row: string): string
  /**
   * SQL for the entry's properties, such as its mood, as JSON. They are always in the same order, so that they can be compared
   * as text.
   */
  propertiesSql(row: string): string
  /**
   * SQL condition: whether the entry's text was purged long after the entry was deleted (`purge_deleted_text.ts`). The empty
   * text must not be merged as if the user had deleted the words.
   */
  isPurged(row: string): string
}

export const comparableEntryText: ComparableText = {
  table: diaryPiece,
  textSql: (row) => `CAST(${row}.event AS TEXT)`,
  propertiesSql: (row) =>
    `json_object(${userChosenColumns.map(({ field, sqlName }) => `'${field}', ${row}.${sqlName}`)})`,
  isPurged: (row) => `${row}.deleted_time > 0 AND ${row}.event = ''`,
}

export const comparableCommentText: ComparableText = {
  table: diaryComment,
  textSql: (row) => `json_array(json_object('insert', ${row}.comment || char(10)))`,
  propertiesSql: () => "'{}'",
  isPurged: () => 'false',
}

export const comparableTexts = [comparableEntryText, comparableCommentText]
