/*
 * Connects the image button's gestures to the ways of getting pictures. A tap shows a picker
 * attached to the button and waits for the chosen source, which `pick` turns into media. The
 * result goes within the text if the source is marked as mixed, otherwise below it. Double tap and
 * long press skip the picker and add below the text.
 */
import { ImageIcon } from '@phosphor-icons/react/Image'
import { core } from '#app/bridge/core.ts'
import { isSavedByApp } from '#app/device/app_picture_names.ts'
import { askForImageLink } from '#app/device/ask_for_image_link.ts'
import { type AddMediaOptions, MediaHelper } from '#app/device/media_helper.ts'
import type { EditButton } from '#app/editor/tools/edit_button.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import {
  type PhotoSource,
  PhotoSourcePicker,
  photoSourcePickerPageName,
} from '#app/pages/write/image_picker/photo_source_picker.tsx'
import { LastImageHelper } from '#app/state/media/already_suggested_photos.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { maxMediaGroupSize } from '#common/editing/apply_media_group_edit.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { LatestPhotoInfo } from '#common/records/media/latest_photo_info.ts'
import { mediaOfWebImage } from '#common/records/media/media_of_web_image.ts'
import { S } from '#common/texts/s.ts'
import { addMediaBelowText, addMediaToText } from './create_media_button.ts'

/**
 * Toolbar button that adds pictures below the entry's text or within it. A long press opens the album at once, and a double tap
 * the camera.
 */
export const imageButton: EditButton = {
  id: 'image',
  icon: ImageIcon,
  // A function, so the text is looked up when the label is needed, not when this module loads.
  label: () => S.album,
  async onTap(context, button) {
    const { useLinkImage, useNewest10Images } = context.ref.read(diaryConfigStateProvider)
    // Not awaited: the picker gets the promise and can open while the photos are still loading.
    const photos = useNewest10Images ? recentPhotos() : undefined
    const picker = <PhotoSourcePicker photos={photos} useLinkImage={useLinkImage} />
    const result = await NavigationHelper.showAttached<PhotoSource>(button, picker, {
      tag: photoSourcePickerPageName,
    })
    if (!result) return
    // The `in` check comes first because not each kind of source declares `isMixed`.
    const isMixed = 'isMixed' in result && result.isMixed
    // Within the text the media must be there before the call, at most one group of them from the
    // album. Below the text a function is passed instead, so that `onPart` can reach the album
    // picker.
    if (isMixed) await addMediaToText(context, await pick(result, { maxCount: maxMediaGroupSize }))
    else await addMediaBelowText(context, (onPart) => pick(result, { onPart }))
  },
  onDoubleTap: (context) => addMediaBelowText(context, MediaHelper.addImageFromCamera),
  onLongPress: (context) => addMediaBelowText(context, (onPart) => pickFromAlbum({ onPart })),
}

const pickFromAlbum = (limit: AddMediaOptions) => MediaHelper.pickMedia('image', { mayLive: true, ...limit })

/**
 * Only the album takes the limit. A link gives one picture, or an empty list if none was entered.
 */
async function pick(result: PhotoSource, limit: AddMediaOptions): Promise<readonly DiaryMedia[]> {
  switch (result.type) {
    case 'album':
      return pickFromAlbum(limit)
    case 'camera':
      return MediaHelper.addImageFromCamera()
    case 'photos':
      return MediaHelper.addAlbumPhotos(result.photos.map(({ path }) => path))
    case 'link': {
      const link = await askForImageLink()
      return link ? [mediaOfWebImage(link)] : []
    }
  }
}

/** Returns the device's latest photos, without those that the user has already added from these suggestions. */
async function recentPhotos(): Promise<readonly LatestPhotoInfo[]> {
  const photos = await core.photos.getLatestPhotos()
  const shown = LastImageHelper.getShownImagePaths()
  // Added photos are recognised by file name, whatever their folder. The path is lowercased first,
  // so "/a/(Invalid)1.jpg" is left out too.
  const isNewPhoto = ({ path, fileName }: LatestPhotoInfo) =>
    !path.toLowerCase().includes('(invalid)') && !shown.has(fileName) && !isSavedByApp(path)
  return photos.filter(isNewPhoto)
}
