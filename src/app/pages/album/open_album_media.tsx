import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { AppMedia } from '#app/state/album/album.ts'
import { onTapMedia } from '#app/widgets/media/on_tap_media.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { FullScreenEntryCaption } from './full_screen_entry_caption.tsx'

const isPhoto = ({ media: { mediaType } }: AppMedia) => MediaType.isPhoto(mediaType)

/** Opens a photo in a gallery with all photos of the album. A video, audio or other file opens alone. */
export function openAlbumMedia(item: AppMedia, medias: readonly AppMedia[]): void {
  if (!isPhoto(item)) {
    onTapMedia(item.media, [item.media], 0)
    return
  }
  const pictures = medias.filter(isPhoto)
  void NavigationHelper.goExpandImageGallery(
    pictures.map(({ media }) => media),
    pictures.indexOf(item),
    (index) => pictures[index] && <FullScreenEntryCaption owner={pictures[index].owner} />,
  )
}
