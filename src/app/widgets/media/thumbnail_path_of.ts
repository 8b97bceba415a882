import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/** The path of the picture that stands for a medium; a film has one of its own. */
export const thumbnailPathOf = ({ mediaType, path, thumbnailPath }: DiaryMedia): string =>
  (mediaType === 'video' && thumbnailPath) || path
