import { isWebLink } from '#common/files/is_web_link.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/** Returns the stored path of a live photo's video. */
export function livePhotoVideoOf({ mediaType, path, thumbnailPath }: DiaryMedia): string | undefined {
  if (mediaType !== 'livePhoto' || !thumbnailPath || [path, thumbnailPath].some(isWebLink)) return undefined
  return thumbnailPath
}
