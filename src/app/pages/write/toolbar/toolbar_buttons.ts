import type { EditButton } from '#app/editor/tools/edit_button.ts'
import type { FunctionButtonId } from '#common/records/preferences/edit_button_config.ts'
import { audioButton } from './audio_button.ts'
import { entryRatingButton } from './entry_rating_button.tsx'
import { fileButton } from './file_button.ts'
import { formattingPanelButton } from './formatting_panel_button.ts'
import { imageButton } from './image_button.tsx'
import { locationButton } from './location_button.ts'
import { moodButton } from './mood_button.tsx'
import { tagButton } from './tag_button.tsx'
import { videoButton } from './video_button.ts'
import { voiceRecordingButton } from './voice_recording_button.ts'
import { weatherButton } from './weather_button.tsx'

/** All buttons that the toolbar can have. `livePhoto` has none, because no browser's file picker offers live photos only. */
export const toolbarButtons: Readonly<Record<FunctionButtonId, EditButton | null>> = {
  fontStyle: formattingPanelButton,
  tag: tagButton,
  image: imageButton,
  livePhoto: null,
  video: videoButton,
  audio: audioButton,
  record: voiceRecordingButton,
  file: fileButton,
  mood: moodButton,
  weather: weatherButton,
  location: locationButton,
  star: entryRatingButton,
}
