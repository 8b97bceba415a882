import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { boolean, integer, text } from './column.ts'
import { rowFunctions } from './row_functions.ts'
import { type Companion, type Row, table } from './table.ts'

/** Database table of all images, videos, recordings and files in entries and comments. The path identifies each of them. */
export const diaryMediaTable = table('DiaryMediaTable', 'diary_media', 'path', {
  name: text(),
  path: text(),
  /** Type of the media: 0 image, 1 video, 2 audio, 3 file, 4 live photo. */
  mediaType: integer(),
  /** Path of a second file: the thumbnail of a video, or the video of a live photo. */
  thumbnailPath: text().nullable(),
  diary: text().nullable().references('vomo_diary_piece (id)'),
  comment: text().nullable().references('vomo_diary_comment (id)'),
  size: integer(),
  position: integer(),
  extra: text(),
  fileCreateTime: integer<Instant>().default(0 as Instant),
  /** Duration in whole seconds, if the media is a video or an audio recording. */
  duration: integer().default(0),
  /** Day for whose cell in the calendar the user has chosen this image, or 0. */
  calendarDate: integer<CalendarDay>().default(0 as CalendarDay),
  deleted: boolean().default(false),
  createTime: integer<Instant>(),
  updateTime: integer<Instant>(),
})

export type DiaryMediaTableData = Row<typeof diaryMediaTable>
export const DiaryMediaTableData = rowFunctions(diaryMediaTable)
export type DiaryMediaTableCompanion = Companion<typeof diaryMediaTable>
