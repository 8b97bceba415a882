import { fileNameOf } from '#common/files/file_name_of.ts'
import { boolean, integer, nested, oneOf, text, transient } from '#common/records/field.ts'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { record } from '#common/records/record.ts'
import type { DiaryMediaTableData } from '#common/tables/media_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { DiaryMediaExtra } from './diary_media_extra.ts'
import { mediaTypes } from './media_type.ts'

const fields = record('DiaryMedia', {
  name: text(),
  /** File name in the image folder, or a web address. Until the media is saved, the full path of the picked file. */
  path: text(),
  mediaType: oneOf(mediaTypes),
  /** The thumbnail of a video, or the video of a live photo. */
  thumbnailPath: text().nullable(),
  /** Id of the entry, or null if the media belongs to a comment. */
  diary: text().nullable(),
  comment: text().nullable(),
  size: integer().default(0),
  /** Duration of a video or a recording in whole seconds. */
  duration: integer().default(0),
  position: integer().default(0),
  fileCreateTime: integer<Instant>().default(0 as Instant),
  /**
   * Until the media is saved: where the photo was taken, as `DiaryLocationExtra` writes it. Afterwards: the JSON text of
   * `extraInfo`.
   */
  extra: text().default(''),
  /** The day whose calendar cell shows this image, or 0. */
  calendarDate: integer<CalendarDay>().default(0 as CalendarDay),
  deleted: boolean().default(false),
  createTime: integer<Instant>().default(0 as Instant),
  updateTime: integer<Instant>().default(0 as Instant),
  /** Always 0. Photos are rotated by their own metadata. */
  orientation: integer().default(0),
  /** Preview of a picked file. It is never sent between page and core, because calls can't contain bytes. */
  thumbnailData: transient<Uint8Array | null>(null),
  extraInfo: nested(DiaryMediaExtra).nullable(),
})

export type DiaryMedia = ReturnType<typeof fields.of>

/** An image, video, recording or file of an entry or comment. */
export const DiaryMedia = {
  ...fields,

  /** Converts a row of the database. Throws for a media type that this app version doesn't know. */
  toModel(row: DiaryMediaTableData): DiaryMedia {
    const mediaType = mediaTypes[row.mediaType]
    if (!mediaType) throw new RangeError(`No media type has the number ${row.mediaType}`)
    const extra = tryParseJson(row.extra)
    // If one value is invalid, the others and the image itself can still be used.
    const extraInfo = isJsonObject(extra) ? DiaryMediaExtra.fromJson(extra, []) : null
    return fields.of({ ...row, mediaType, extraInfo })
  },

  toData: ({
    mediaType,
    extra,
    extraInfo,
    orientation,
    thumbnailData,
    ...columns
  }: DiaryMedia): DiaryMediaTableData => ({
    ...columns,
    mediaType: mediaTypes.indexOf(mediaType),
    extra: extraInfo ? DiaryMediaExtra.toJsonText(extraInfo) : extra,
  }),

  /** Whether the media is shown in the strip below the entry instead of in its text. */
  isNotInDiary: ({ extraInfo }: DiaryMedia): boolean => !extraInfo?.isInDiary,

  title: ({ name, path }: DiaryMedia): string => name || fileNameOf(path),

  /**
   * Returns the name for a copy outside the app. This is the name that the user knows, unless it lacks the file's extension.
   */
  fileName({ name, path }: DiaryMedia): string {
    const [ending = ''] = /\.[^./\\]+$/.exec(path) ?? []
    return name.toLowerCase().endsWith(ending.toLowerCase()) ? name || fileNameOf(path) : fileNameOf(path)
  },
}
