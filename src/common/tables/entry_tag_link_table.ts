import type { Instant } from '#common/time/instant.ts'
import { boolean, integer, text } from './column.ts'
import { rowFunctions } from './row_functions.ts'
import { type Companion, type Row, table } from './table.ts'

/** Which entry has which tag. A link is valid as long as neither its entry nor its tag is deleted. */
export const diaryPieceTagRel = table('DiaryPieceTagRel', 'vomo_diary_piece_tag_rel', 'id', {
  id: text(),
  pieceId: text(),
  tagId: text(),
  /** When the link was last written. The tags of an entry are shown in this order. */
  createTime: integer<Instant>(),
  diaryDeleted: boolean().default(false),
  diaryDeletedTime: integer<Instant>().default(0 as Instant),
  tagDeleted: boolean().default(false),
  tagDeletedTime: integer<Instant>().default(0 as Instant),
})

export type DiaryPieceTagRelData = Row<typeof diaryPieceTagRel>
export const DiaryPieceTagRelData = rowFunctions(diaryPieceTagRel)
export type DiaryPieceTagRelCompanion = Companion<typeof diaryPieceTagRel>
