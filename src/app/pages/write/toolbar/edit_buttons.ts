import { audioButton } from './audio_button.ts'
import type { EditButton } from './edit_button.ts'
import { fileButton } from './file_button.ts'
import { imageButton } from './image_button.ts'
import { tagButton } from './tag_button.tsx'
import { videoButton } from './video_button.ts'

/** The buttons of the toolbar, from the left to the right. */
export const editButtons: readonly EditButton[] = [
  tagButton,
  imageButton,
  videoButton,
  audioButton,
  fileButton,
]
