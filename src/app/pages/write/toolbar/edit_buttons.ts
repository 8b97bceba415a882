import { audioButton } from './audio_button.ts'
import type { EditButton } from './edit_button.ts'
import { fileButton } from './file_button.ts'
import { imageButton } from './image_button.ts'
import { videoButton } from './video_button.ts'

/** The buttons of the toolbar, from the left to the right. */
export const editButtons: readonly EditButton[] = [imageButton, videoButton, audioButton, fileButton]
