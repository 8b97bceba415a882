import { isWebLink } from '#common/files/is_web_link.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/** The stored path of a living photo's short film. */
export function livePhotoVideoOf({ mediaType, path, thumbnailPath }: DiaryMedia): string | undefined {
  if (mediaType !== 'livePhoto' || !thumbnailPath || [path, thumbnailPath].some(isWebLink)) return undefined
  return thumbnailPath
}
