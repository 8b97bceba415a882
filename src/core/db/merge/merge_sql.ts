import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { sanitizeValue } from './sanitize_snapshot.ts'

/** Values that the user chooses for an entry, such as mood and place, by field name. */
export type ChosenFields = Readonly<Record<string, string | number>>

/** An entry or a comment, whose text may be edited on two devices. The methods return SQL; `row` is the alias of the table. */
interface MergeableText {
  readonly table: typeof diaryPiece | typeof diaryComment
  /** The text as the JSON of an entry's body. */
  textSql(row: string): string
  /** The chosen values as JSON, always in the same order, so that they can be compared as text. */
  chosenFieldsSql(row: string): string
  /**
   * Whether the text was purged long after the deletion (`purge_deleted_text.ts`). It must not be merged as if the user had
   * deleted the words.
   */
  isPurged(row: string): string
}

/**
 * Fields that the user doesn't choose: the text, and values that the app sets itself. All other fields are chosen by the user.
 */
const automaticFields = [
  'id',
  'event',
  'thought',
  'image',
  'deleted',
  'deletedTime',
  'createTime',
  'updateTime',
  'wordCount',
  'imageCount',
  'thoughtCount',
]

const chosenColumns = diaryPiece.columns.filter(({ field }) => !automaticFields.includes(field))

/** Returns the values in a history that are valid for an entry. A history from another device may contain anything. */
export function toValidChosenFields(facts: Readonly<Record<string, unknown>>): ChosenFields {
  const found = chosenColumns.map((column) => [column, facts[column.field]] as const)
  const isValid = ([column, value]: (typeof found)[number]) =>
    (typeof value === 'string' || typeof value === 'number') && sanitizeValue(column, value) === value
  return Object.fromEntries(found.filter(isValid).map(([{ field }, value]) => [field, value])) as ChosenFields
}

export const entryMergeSql: MergeableText = {
  table: diaryPiece,
  textSql: (row) => `CAST(${row}.event AS TEXT)`,
  chosenFieldsSql: (row) =>
    `json_object(${chosenColumns.map(({ field, sqlName }) => `'${field}', ${row}.${sqlName}`)})`,
  isPurged: (row) => `${row}.deleted_time > 0 AND ${row}.event = ''`,
}

export const commentMergeSql: MergeableText = {
  table: diaryComment,
  textSql: (row) => `json_array(json_object('insert', ${row}.comment || char(10)))`,
  chosenFieldsSql: () => "'{}'",
  isPurged: () => 'false',
}

export const mergeSqls = [entryMergeSql, commentMergeSql]
