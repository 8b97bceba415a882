import { fileNameOf } from '#common/files/file_name_of.ts'
import { boolean, integer, nested, oneOf, text, unwritten } from '#common/records/field.ts'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { record } from '#common/records/record.ts'
import type { DiaryMediaTableData } from '#common/tables/diary_media_table.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import { DiaryMediaExtra } from './diary_media_extra.ts'
import { mediaTypes } from './media_type.ts'

const fields = record('DiaryMedia', {
  name: text(),
  /** Its name in the image folder. Until it is saved, the whole path of the picked file; or a web link. */
  path: text(),
  mediaType: oneOf(mediaTypes),
  /** A video's still picture, a live photo's motion. */
  thumbnailPath: text().nullable(),
  /** The id of the entry that has it, or null when a comment has it. */
  diary: text().nullable(),
  comment: text().nullable(),
  size: integer().default(0),
  /** Whole seconds. */
  duration: integer().default(0),
  position: integer().default(0),
  fileCreateTime: integer<Millis>().default(0 as Millis),
  /** What a picker knows of the place, as `DiaryLocationExtra` writes it; once stored, the text of `extraInfo`. */
  extra: text().default(''),
  /** The day whose calendar cell shows this picture, or 0. */
  calendarDate: integer<DayMs>().default(0 as DayMs),
  deleted: boolean().default(false),
  createTime: integer<Millis>().default(0 as Millis),
  updateTime: integer<Millis>().default(0 as Millis),
  /** Degrees by which a picked file is turned. */
  orientation: integer().default(0),
  /** A preview that came with a picked file. It stays on the side where it was picked: calls carry no bytes. */
  thumbnailData: unwritten<Uint8Array | null>(null),
  extraInfo: nested(DiaryMediaExtra).nullable(),
})

export type DiaryMedia = ReturnType<typeof fields.of>

/** A picture, video, recording or file of an entry or a comment. */
export const DiaryMedia = {
  ...fields,

  /** Fails for a kind of media that this version doesn't know. */
  toModel(row: DiaryMediaTableData): DiaryMedia {
    const mediaType = mediaTypes[row.mediaType]
    if (!mediaType) throw new RangeError(`No media type has the number ${row.mediaType}`)
    const extra = tryParseJson(row.extra)
    // A size that is wrong doesn't cost the rest, nor the picture.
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

  /** It belongs to the strip below the entry, not into its body. */
  isNotInDiary: ({ extraInfo }: DiaryMedia): boolean => !extraInfo?.isInDiary,

  title: ({ name, path }: DiaryMedia): string => name || fileNameOf(path),

  /** What a copy of it is called outside the diary: as the person knows it, unless its kind wouldn't show. */
  fileName({ name, path }: DiaryMedia): string {
    const [ending = ''] = /\.[^./\\]+$/.exec(path) ?? []
    return name.toLowerCase().endsWith(ending.toLowerCase()) ? name || fileNameOf(path) : fileNameOf(path)
  },
}
