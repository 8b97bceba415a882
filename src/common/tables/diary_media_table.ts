import type { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import { boolean, integer, text } from './column.ts'
import { rowFunctions } from './row_functions.ts'
import { type Companion, type Row, table } from './table.ts'

/** Images, videos, recordings and files of entries and comments, identified by their paths. */
export const diaryMediaTable = table('DiaryMediaTable', 'diary_media', 'path', {
  name: text(),
  path: text(),
  /** Type of the media: 0 image, 1 video, 2 audio, 3 file, 4 live photo. */
  mediaType: integer(),
  /** The thumbnail of a video, or the video of a live photo. */
  thumbnailPath: text().nullable(),
  diary: text().nullable().references('vomo_diary_piece (id)'),
  comment: text().nullable().references('vomo_diary_comment (id)'),
  size: integer(),
  position: integer(),
  extra: text(),
  fileCreateTime: integer<Millis>().default(0 as Millis),
  /** Duration of a video or a recording in whole seconds. */
  duration: integer().default(0),
  /** The day whose calendar cell shows this image, or 0. */
  calendarDate: integer<DayMs>().default(0 as DayMs),
  deleted: boolean().default(false),
  createTime: integer<Millis>(),
  updateTime: integer<Millis>(),
})

export type DiaryMediaTableData = Row<typeof diaryMediaTable>
export const DiaryMediaTableData = rowFunctions(diaryMediaTable)
export type DiaryMediaTableCompanion = Companion<typeof diaryMediaTable>
