import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { sanitizeValue } from './sanitize_snapshot.ts'

/** What a person chooses for an entry beside its text, by the fields of its row. */
export type ChosenFields = Readonly<Record<string, string | number>>

/** What somebody writes in, perhaps on two devices: an entry, or a comment on one. Both have SQL for what they say. */
interface Written {
  readonly table: typeof diaryPiece | typeof diaryComment
  /** The text as a body. */
  event(row: string): string
  /** As JSON, and always in the same way. */
  facts(row: string): string
  /** Whether its words have left the file long after its deletion (`purge_deleted_text.ts`). Nobody has taken them out one by one. */
  isForgotten(row: string): string
}

/** What the diary makes out by itself, and the text. All other columns somebody has chosen. */
const notChosen = [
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

const chosen = diaryPiece.columns.filter(({ field }) => !notChosen.includes(field))

/** What an entry has a place for, of all that a history says was chosen: another device may have written anything there. */
export function toValidFields(facts: Readonly<Record<string, unknown>>): ChosenFields {
  const found = chosen.map((column) => [column, facts[column.field]] as const)
  const isWhole = ([column, value]: (typeof found)[number]) =>
    (typeof value === 'string' || typeof value === 'number') && sanitizeValue(column, value) === value
  return Object.fromEntries(found.filter(isWhole).map(([{ field }, value]) => [field, value])) as ChosenFields
}

export const entries: Written = {
  table: diaryPiece,
  event: (row) => `CAST(${row}.event AS TEXT)`,
  facts: (row) => `json_object(${chosen.map(({ field, sqlName }) => `'${field}', ${row}.${sqlName}`)})`,
  isForgotten: (row) => `${row}.deleted_time > 0 AND ${row}.event = ''`,
}

export const comments: Written = {
  table: diaryComment,
  event: (row) => `json_array(json_object('insert', ${row}.comment || char(10)))`,
  facts: () => "'{}'",
  isForgotten: () => 'false',
}

export const allWritten = [entries, comments]
