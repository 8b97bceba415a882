import { type MediaType, mediaTypes } from '#common/records/media/media_type.ts'

const is = (...types: MediaType[]) => `media_type IN (${types.map((type) => mediaTypes.indexOf(type))})`

/** SQL condition for photos among the rows of `diary_media`. */
export const isPhoto = is('image', 'livePhoto')
export const isVideo = is('video')

/** Matches media that have an image to show: photos, and videos with a thumbnail. */
export const hasPicture = `(${isPhoto} OR ${isVideo} AND thumbnail_path <> '')`
export const thumbnailOrPhotoPath = `iif(${isVideo}, thumbnail_path, path)`

/** Returns SQL for the key by which entry texts refer to a media row: the stored name, or else the path. */
export const mediaKeySql = (row: string) =>
  `coalesce(nullif(CASE WHEN json_valid(${row}.extra) THEN ${row}.extra ->> '$.name' END, ''), ${row}.path)`
