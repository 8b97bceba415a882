import { nameOf } from '#common/files/name_of.ts'
import { isJsonObject, parsed } from '#common/records/json_members.ts'
import type { DiaryMediaTableData } from '#common/tables/diary_media_table.ts'
import type { DiaryMedia } from './diary_media.ts'
import { DiaryMediaExtra } from './diary_media_extra.ts'
import { mediaTypes } from './media_type.ts'

export const DiaryMedia = {
  /** Fails for a kind of media that this version doesn't know. */
  toModel(row: DiaryMediaTableData): DiaryMedia {
    const mediaType = mediaTypes[row.mediaType]
    if (!mediaType) throw new RangeError(`No media type has the number ${row.mediaType}`)
    const extra = parsed(row.extra)
    // A size that is wrong doesn't cost the rest, nor the picture.
    const extraInfo = isJsonObject(extra) ? DiaryMediaExtra.fromJson(extra, []) : null
    return DiaryMedia.of({ ...row, mediaType, extraInfo })
  },
}

export const DiaryMedia = {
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

  title: ({ name, path }: DiaryMedia): string => name || nameOf(path),
}
