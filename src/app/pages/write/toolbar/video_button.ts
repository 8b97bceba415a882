/*
 * Declares the video button through `createMediaButton`. Picking passes the caller's limit on to
 * `MediaHelper.pickMedia` unchanged.
 */
import { FilmStripIcon } from '@phosphor-icons/react/FilmStrip'
import { MediaHelper } from '#app/device/media_helper.ts'
import { S } from '#common/texts/s.ts'
import { createMediaButton } from './create_media_button.ts'

export const videoButton = createMediaButton({
  id: 'video',
  icon: FilmStripIcon,
  label: () => S.video,
  texts: () => [S.video, S.videoMixed],
  pick: (limit) => MediaHelper.pickMedia('video', limit),
})
