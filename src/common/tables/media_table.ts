import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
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
  fileCreateTime: integer<Instant>().default(0 as Instant),
  /** Duration of a video or a recording in whole seconds. */
  duration: integer().default(0),
  /** The day whose calendar cell shows this image, or 0. */
  calendarDate: integer<CalendarDay>().default(0 as CalendarDay),
  deleted: boolean().default(false),
  createTime: integer<Instant>(),
  updateTime: integer<Instant>(),
})

export type DiaryMediaTableData = Row<typeof diaryMediaTable>
export const DiaryMediaTableData = rowFunctions(diaryMediaTable)
export type DiaryMediaTableCompanion = Companion<typeof diaryMediaTable>
