import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { boolean, integer, real, text } from './column.ts'
import { rowFunctions } from './row_functions.ts'
import { type Companion, type Row, table } from './table.ts'

/** Database table of the diary's entries. */
export const diaryPiece = table('DiaryPiece', 'vomo_diary_piece', 'id', {
  id: text(),
  /** Text of the entry: delta operations as JSON, or an empty string. */
  event: text(),
  /** Always empty. Only older app versions used this column. */
  thought: text(),
  /**
   * Paths of the entry's images, separated by commas. Only entries from older app versions have them here; images of new
   * entries are in the media table.
   */
  image: text(),
  date: integer<CalendarDay>(),
  /** Time of day of the entry. It is stored as an instant whose date doesn't matter. */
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
  /** Time at which the entry was deleted for good. 0 for all other entries, including those in the recycle bin. */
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
