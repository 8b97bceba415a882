import type { Millis } from '#common/time/millis.ts'
import { boolean, integer, text } from './column.ts'
import { rowFunctions } from './row_functions.ts'
import { type Companion, type Row, table } from './table.ts'

/** Which entry has which tag. A link is valid as long as neither its entry nor its tag is deleted. */
export const diaryPieceTagRel = table('DiaryPieceTagRel', 'vomo_diary_piece_tag_rel', 'id', {
  id: text(),
  pieceId: text(),
  tagId: text(),
  /** When the link was last written. The tags of an entry are shown in this order. */
  createTime: integer<Millis>(),
  diaryDeleted: boolean().default(false),
  diaryDeletedTime: integer<Millis>().default(0 as Millis),
  tagDeleted: boolean().default(false),
  tagDeletedTime: integer<Millis>().default(0 as Millis),
})

export type DiaryPieceTagRelData = Row<typeof diaryPieceTagRel>
export const DiaryPieceTagRelData = rowFunctions(diaryPieceTagRel)
export type DiaryPieceTagRelCompanion = Companion<typeof diaryPieceTagRel>
