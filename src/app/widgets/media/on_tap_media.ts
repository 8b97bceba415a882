import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaType } from '#common/records/media/media_type.ts'

type Medias = readonly DiaryMedia[]

/**
 * Opens the photo or file that the user has tapped: a photo in a gallery together with the others of the same group, a video or
 * audio in a player, and for any other file a menu.
 */
export function onTapMedia(media: DiaryMedia, medias: Medias, index: number): void {
  openers[media.mediaType](media, medias, index)
}

/** Like `onTapMedia`, but for photos and files in an entry's text. There a video opens in the gallery too. */
export function onTapMediaInText(medias: Medias, index: number): void {
  const media = medias[index]
  if (!media) return
  if (MediaType.isVisualMedia(media.mediaType)) openPictures(media, medias, index)
  else onTapMedia(media, medias, index)
}

const openers: Record<MediaType, typeof onTapMedia> = {
  image: openPictures,
  livePhoto: openPictures,
  video: (media) => void NavigationHelper.goVideoPlayerPage(media),
  audio: (media) => void NavigationHelper.goAudioPlayerPage(media),
  file: (media) => void NavigationHelper.showFileOpDialog(media.path, DiaryMedia.fileName(media)),
}

/** Opens a photo or video in the gallery. Audio and other files of the group aren't part of it. */
function openPictures(media: DiaryMedia, medias: Medias, index: number): void {
  const isVisual = ({ mediaType }: DiaryMedia) => MediaType.isVisualMedia(mediaType)
  const position = medias.slice(0, index).filter(isVisual).length
  void NavigationHelper.goExpandImageGallery(isVisual(media) ? medias.filter(isVisual) : [media], position)
}
