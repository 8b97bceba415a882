import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'

/** What a person chooses for an entry beside its text, by the fields of its row. */
export type Facts = Readonly<Record<string, string | number>>

/** What somebody writes in, perhaps on two devices: an entry, or a comment on one. Both have SQL for what they say. */
interface Written {
  readonly table: typeof diaryPiece | typeof diaryComment
  /** The text as a body. */
  event(row: string): string
  /** As JSON, and always in the same way. */
  facts(row: string): string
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

export const entries: Written = {
  table: diaryPiece,
  event: (row) => `CAST(${row}.event AS TEXT)`,
  facts(row) {
    const columns = diaryPiece.columns.filter(({ field }) => !notChosen.includes(field))
    return `json_object(${columns.map(({ field, sqlName }) => `'${field}', ${row}.${sqlName}`)})`
  },
}

export const comments: Written = {
  table: diaryComment,
  event: (row) => `json_array(json_object('insert', ${row}.comment || char(10)))`,
  facts: () => "'{}'",
}

export const allWritten = [entries, comments]
