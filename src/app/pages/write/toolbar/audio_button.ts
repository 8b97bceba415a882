/*
 * Sets up the toolbar button for audio by passing its texts and picker to the shared media button.
 */
import { MusicNoteIcon } from '@phosphor-icons/react/MusicNote'
import { MediaHelper } from '#app/device/media_helper.ts'
import { S } from '#common/texts/s.ts'
import { createMediaButton } from './create_media_button.ts'

export const audioButton = createMediaButton({
  id: 'audio',
  icon: MusicNoteIcon,
  label: () => S.audio,
  // Order matters: below the text first, within it second.
  texts: () => [S.audio, S.audioMixed],
  pick: (limit) => MediaHelper.pickMedia('audio', limit),
})
