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
  /**
   * Name of the file in the image folder, or a web address. Until the media is saved, this is the full path of the picked file.
   */
  path: text(),
  mediaType: oneOf(mediaTypes),
  /** Path of a second file: the thumbnail of a video, or the video of a live photo. */
  thumbnailPath: text().nullable(),
  /** Id of the entry to which the media belongs, or null if it belongs to a comment. */
  diary: text().nullable(),
  comment: text().nullable(),
  size: integer().default(0),
  /** Duration in whole seconds, if the media is a video or an audio recording. */
  duration: integer().default(0),
  position: integer().default(0),
  fileCreateTime: integer<Instant>().default(0 as Instant),
  /**
   * Until the media is saved, the place where the photo was taken, in the form in which `DiaryLocationExtra` is stored.
   * Afterwards, `extraInfo` as JSON.
   */
  extra: text().default(''),
  /** Day for whose cell in the calendar the user has chosen this image, or 0. */
  calendarDate: integer<CalendarDay>().default(0 as CalendarDay),
  deleted: boolean().default(false),
  createTime: integer<Instant>().default(0 as Instant),
  updateTime: integer<Instant>().default(0 as Instant),
  /** Rotation of the image. It is always 0, because photos are rotated by their own metadata. */
  orientation: integer().default(0),
  /** Preview image of a picked file. It is never sent between page and core, because calls can't contain bytes. */
  thumbnailData: transient<Uint8Array | null>(null),
  extraInfo: nested(DiaryMediaExtra).nullable(),
})

export type DiaryMedia = ReturnType<typeof fields.of>

/** An image, video, recording or file of an entry or comment. */
export const DiaryMedia = {
  ...fields,

  /** Converts a row of the database to media. Throws if this app version doesn't know the media type. */
  toModel(row: DiaryMediaTableData): DiaryMedia {
    const mediaType = mediaTypes[row.mediaType]
    if (!mediaType) throw new RangeError(`No media type has the number ${row.mediaType}`)
    const extra = tryParseJson(row.extra)
    // If one value in the image's additional data is invalid, the other values and the image itself can still be used.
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

  /** Whether the media is shown in the strip below the entry's text instead of in the text. */
  isNotInDiary: ({ extraInfo }: DiaryMedia): boolean => !extraInfo?.isInDiary,

  title: ({ name, path }: DiaryMedia): string => name || fileNameOf(path),

  /**
   * Returns the file name for a copy that is saved outside the app. This is the name that the user knows, unless it lacks the
   * file's extension.
   */
  fileName({ name, path }: DiaryMedia): string {
    const [ending = ''] = /\.[^./\\]+$/.exec(path) ?? []
    return name.toLowerCase().endsWith(ending.toLowerCase()) ? name || fileNameOf(path) : fileNameOf(path)
  },
}
