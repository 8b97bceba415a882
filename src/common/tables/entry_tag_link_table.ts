import type { Instant } from '#common/time/instant.ts'
import { boolean, integer, text } from './column.ts'
import { rowFunctions } from './row_functions.ts'
import { type Companion, type Row, table } from './table.ts'

/** Database table that links entries to their tags. A link is valid as long as neither its entry nor its tag is deleted. */
export const diaryPieceTagRel = table('DiaryPieceTagRel', 'vomo_diary_piece_tag_rel', 'id', {
  id: text(),
  pieceId: text(),
  tagId: text(),
  /** Time at which the link between entry and tag was last written. An entry's tags are shown in the order of these times. */
  createTime: integer<Instant>(),
  diaryDeleted: boolean().default(false),
  diaryDeletedTime: integer<Instant>().default(0 as Instant),
  tagDeleted: boolean().default(false),
  tagDeletedTime: integer<Instant>().default(0 as Instant),
})

export type DiaryPieceTagRelData = Row<typeof diaryPieceTagRel>
export const DiaryPieceTagRelData = rowFunctions(diaryPieceTagRel)
export type DiaryPieceTagRelCompanion = Companion<typeof diaryPieceTagRel>
