/*
 * Opens an album item: an image or live photo in a gallery that can move through the album's other
 * pictures, each with its owner's view, and other media alone.
 */
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { AppMedia } from '#app/state/album/album.ts'
import { onTapMedia } from '#app/widgets/media/on_tap_media.ts'
import { AlbumOwnerView } from './album_owner_view.tsx'

const isPicture = ({ media: { mediaType } }: AppMedia) => mediaType === 'image' || mediaType === 'livePhoto'

/** A picture opens among all those of the album, anything else by itself. */
export function openItem(item: AppMedia, medias: readonly AppMedia[]): void {
  if (!isPicture(item)) {
    onTapMedia(item.media, [item.media], 0)
    return
  }
  // The start index must count within this filtered list: in video, A, B, picture B has index 1,
  // not 2. `indexOf` compares by identity, so `item` has to be an object from `medias`.
  const pictures = medias.filter(isPicture)
  void NavigationHelper.goExpandImageGallery(
    pictures.map(({ media }) => media),
    pictures.indexOf(item),
    (index) => pictures[index] && <AlbumOwnerView owner={pictures[index].owner} />,
  )
}
