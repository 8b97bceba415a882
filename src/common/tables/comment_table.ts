import type { Instant } from '#common/time/instant.ts'
import { boolean, integer, text } from './column.ts'
import { rowFunctions } from './row_functions.ts'
import { type Companion, type Row, table } from './table.ts'

/** Comments that the user has added to entries. */
export const diaryComment = table('DiaryComment', 'vomo_diary_comment', 'id', {
  id: text(),
  comment: text(),
  /** Image paths separated by commas, from older app versions. New comments have rows in the media table. */
  image: text().nullable(),
  extra: text().default(''),
  diary: text().references('vomo_diary_piece (id)'),
  asDiary: boolean().default(false),
  /** For comments with which a time capsule was buried again: 1 for the first time, 2 for the second. Otherwise 0. */
  capsuleCount: integer().default(0),
  mediaCount: integer().default(0),
  deleted: boolean().default(false),
  createTime: integer<Instant>(),
  updateTime: integer<Instant>(),
})

export type DiaryCommentData = Row<typeof diaryComment>
export const DiaryCommentData = rowFunctions(diaryComment)
export type DiaryCommentCompanion = Companion<typeof diaryComment>
