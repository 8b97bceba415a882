import type { Millis } from '#common/time/millis.ts'
import { boolean, integer, text } from './column.ts'
import { rowFunctions } from './row_functions.ts'
import { type Companion, type Row, table } from './table.ts'

/** What the person added to an entry later. */
export const diaryComment = table('DiaryComment', 'vomo_diary_comment', 'id', {
  id: text(),
  comment: text(),
  /** Paths of pictures with commas between them, as older versions kept them; new comments have media rows. */
  image: text().nullable(),
  extra: text().default(''),
  diary: text().references('vomo_diary_piece (id)'),
  asDiary: boolean().default(false),
  /** For the burying of a time capsule: the how manieth it was. */
  capsuleCount: integer().default(0),
  mediaCount: integer().default(0),
  deleted: boolean().default(false),
  createTime: integer<Millis>(),
  updateTime: integer<Millis>(),
})

export type DiaryCommentData = Row<typeof diaryComment>
export const DiaryCommentData = rowFunctions(diaryComment)
export type DiaryCommentCompanion = Companion<typeof diaryComment>
