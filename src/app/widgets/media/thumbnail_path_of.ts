import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/** Returns the path of the picture that represents a photo or video. A video can have a separate thumbnail. */
export const thumbnailPathOf = ({ mediaType, path, thumbnailPath }: DiaryMedia): string =>
  (mediaType === 'video' && thumbnailPath) || path
