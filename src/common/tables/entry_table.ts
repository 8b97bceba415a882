import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { boolean, integer, real, text } from './column.ts'
import { rowFunctions } from './row_functions.ts'
import { type Companion, type Row, table } from './table.ts'

/** The diary's entries. */
export const diaryPiece = table('DiaryPiece', 'vomo_diary_piece', 'id', {
  id: text(),
  /** The text: delta operations as JSON, or an empty string. */
  event: text(),
  /** Always empty. Older app versions used it. */
  thought: text(),
  /** Image paths separated by commas, from older app versions. New entries have rows in the media table. */
  image: text(),
  date: integer<CalendarDay>(),
  /** Time of the entry: an instant of which only the time of day matters. */
  time: integer<Instant>(),
  mood: text(),
  weather: text(),
  location: text(),
  extra: text().default(''),
  festival: text().default(''),
  blur: boolean(),
  star: real().default(0),
  isCapsule: boolean().default(false),
  deleted: boolean().default(false),
  /** When the entry was deleted for good. 0 for entries in the recycle bin. */
  deletedTime: integer<Instant>().default(0 as Instant),
  createTime: integer<Instant>(),
  updateTime: integer<Instant>(),
  wordCount: integer().default(0),
  imageCount: integer().default(0),
  thoughtCount: integer().default(0),
})

export type DiaryPieceData = Row<typeof diaryPiece>
export const DiaryPieceData = rowFunctions(diaryPiece)
export type DiaryPieceCompanion = Companion<typeof diaryPiece>
