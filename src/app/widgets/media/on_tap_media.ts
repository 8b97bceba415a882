import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaType } from '#common/records/media/media_type.ts'

type Medias = readonly DiaryMedia[]

/**
 * Opens what a finger has touched: a photo among all pictures that stand beside it, a film, a sound, or what can be done
 * with a file.
 */
export function onTapMedia(media: DiaryMedia, medias: Medias, index: number): void {
  open[media.mediaType](media, medias, index)
}

/** The same within an entry's text, where films stand among the photos and are turned to like them. */
export function onTapInText(medias: Medias, index: number): void {
  const media = medias[index]
  if (!media) return
  if (MediaType.isVisualMedia(media.mediaType)) openPictures(media, medias, index)
  else onTapMedia(media, medias, index)
}

const open: Record<MediaType, typeof onTapMedia> = {
  image: openPictures,
  livePhoto: openPictures,
  video: (media) => void NavigationHelper.goVideoPlayerPage(media),
  audio: (media) => void NavigationHelper.goAudioPlayerPage(media),
  file: (media) => void NavigationHelper.showFileOpDialog(media.path, DiaryMedia.fileName(media)),
}

/** What only sounds or is kept has no picture to turn to. */
function openPictures(media: DiaryMedia, medias: Medias, index: number): void {
  const isSeen = ({ mediaType }: DiaryMedia) => MediaType.isVisualMedia(mediaType)
  const before = medias.slice(0, index).filter(isSeen).length
  void NavigationHelper.goExpandImageGallery(isSeen(media) ? medias.filter(isSeen) : [media], before)
}
