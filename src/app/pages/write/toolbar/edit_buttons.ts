import type { EditButton } from '#app/editor/tools/edit_button.ts'
import { audioButton } from './audio_button.ts'
import { fileButton } from './file_button.ts'
import { fontStyleButton } from './font_style_button.ts'
import { imageButton } from './image_button.tsx'
import { locationButton } from './location_button.ts'
import { moodButton } from './mood_button.tsx'
import { recordButton } from './record_button.ts'
import { starButton } from './star_button.tsx'
import { tagButton } from './tag_button.tsx'
import { videoButton } from './video_button.ts'
import { weatherButton } from './weather_button.tsx'

/** All buttons that the toolbar can have. */
export const editButtons: readonly EditButton[] = [
  fontStyleButton,
  tagButton,
  imageButton,
  videoButton,
  audioButton,
  recordButton,
  fileButton,
  moodButton,
  weatherButton,
  locationButton,
  starButton,
]
