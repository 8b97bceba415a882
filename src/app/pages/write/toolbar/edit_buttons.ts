import { audioButton } from './audio_button.ts'
import type { EditButton } from './edit_button.ts'
import { fileButton } from './file_button.ts'
import { imageButton } from './image_button.ts'

import { moodButton } from './mood_button.tsx'
import { recordButton } from './record_button.ts'
import { starButton } from './star_button.tsx'

import { tagButton } from './tag_button.tsx'
import { videoButton } from './video_button.ts'
import { weatherButton } from './weather_button.tsx'

/** The buttons of the toolbar, from the left to the right. */
export const editButtons: readonly EditButton[] = [
  tagButton,
  imageButton,
  videoButton,
  audioButton,
  recordButton,
  fileButton,
  moodButton,
  weatherButton,
  starButton,
]
