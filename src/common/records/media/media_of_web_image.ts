import { fileNameOf } from '#common/files/file_name_of.ts'
import { DiaryMedia } from './diary_media.ts'

/** Returns a media record for an image on the web. It contains the image's address, not the image itself. */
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
