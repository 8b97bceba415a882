import type { Instant } from '#common/time/instant.ts'
import { boolean, integer, text } from './column.ts'
import { rowFunctions } from './row_functions.ts'
import { type Companion, type Row, table } from './table.ts'

/** Database table of the comments that the user has added to entries. */
export const diaryComment = table('DiaryComment', 'vomo_diary_comment', 'id', {
  id: text(),
  comment: text(),
  /**
   * Paths of the comment's images, separated by commas. Only comments from older app versions have them here; images of new
   * comments are in the media table.
   */
  image: text().nullable(),
  extra: text().default(''),
  diary: text().references('vomo_diary_piece (id)'),
  asDiary: boolean().default(false),
  /**
   * For a comment that was written when a time capsule was buried again: 1 for the first time, 2 for the second. 0 for all
   * other comments.
   */
  capsuleCount: integer().default(0),
  mediaCount: integer().default(0),
  deleted: boolean().default(false),
  createTime: integer<Instant>(),
  updateTime: integer<Instant>(),
})

export type DiaryCommentData = Row<typeof diaryComment>
export const DiaryCommentData = rowFunctions(diaryComment)
export type DiaryCommentCompanion = Companion<typeof diaryComment>
