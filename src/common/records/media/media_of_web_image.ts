import { fileNameOf } from '#common/files/file_name_of.ts'
import { DiaryMedia } from './diary_media.ts'

/** Returns the media for an image on the web. Only its address is stored. */
export const mediaOfWebImage = (link: string): DiaryMedia =>
  DiaryMedia.of({
    name: fileNameOf(link),
    path: link,
    mediaType: 'image',
    thumbnailPath: null,
    diary: null,
    comment: null,
    extraInfo: null,
  })
