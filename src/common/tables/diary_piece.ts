import type { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import { boolean, integer, real, text } from './column.ts'
import { rowFunctions } from './row_functions.ts'
import { type Companion, type Row, table } from './table.ts'

/** The diary's entries. */
export const diaryPiece = table('DiaryPiece', 'vomo_diary_piece', 'id', {
  id: text(),
  /** The body: delta operations as JSON, or the empty text. */
  event: text(),
  /** Always empty; older versions kept something here. */
  thought: text(),
  /** Paths of pictures with commas between them, as older versions kept them; new entries have media rows. */
  image: text(),
  date: integer<DayMs>(),
  /** Any instant with the entry's time of day. */
  time: integer<Millis>(),
  mood: text(),
  weather: text(),
  location: text(),
  extra: text().default(''),
  festival: text().default(''),
  blur: boolean(),
  star: real().default(0),
  isCapsule: boolean().default(false),
  deleted: boolean().default(false),
  /** 0 in the recycle bin; set when the entry is removed for good. */
  deletedTime: integer<Millis>().default(0 as Millis),
  createTime: integer<Millis>(),
  updateTime: integer<Millis>(),
  wordCount: integer().default(0),
  imageCount: integer().default(0),
  thoughtCount: integer().default(0),
})

export type DiaryPieceData = Row<typeof diaryPiece>
export const DiaryPieceData = rowFunctions(diaryPiece)
export type DiaryPieceCompanion = Companion<typeof diaryPiece>
