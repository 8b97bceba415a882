import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/** The stored path of a living photo's short film. */
export const filmOf = ({ mediaType, thumbnailPath }: DiaryMedia): string | undefined =>
  (mediaType === 'livePhoto' && thumbnailPath) || undefined
