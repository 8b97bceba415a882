/*
 * Sets up the toolbar button for pictures, whose picker keeps the given limit and also allows live
 * photos.
 */
import { ImageIcon } from '@phosphor-icons/react/Image'
import { MediaHelper } from '#app/device/media_helper.ts'
import { S } from '#common/texts/s.ts'
import { mediaButton } from './media_button.ts'

export const imageButton = mediaButton({
  id: 'image',
  icon: ImageIcon,
  label: () => S.album,
  texts: () => [S.album, S.albumMixed],
  pick: (limit) => MediaHelper.pickMedia('image', { ...limit, mayLive: true }),
})
