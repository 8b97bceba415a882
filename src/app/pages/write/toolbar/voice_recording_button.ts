/*
 * Opens the recorder on a tap and adds the finished recording below the entry's text.
 */
import { MicrophoneIcon } from '@phosphor-icons/react/Microphone'
import { MediaHelper } from '#app/device/media_helper.ts'
import type { EditButton } from '#app/editor/tools/edit_button.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import { addMediaBelowText } from './create_media_button.ts'

export const voiceRecordingButton: EditButton = {
  id: 'record',
  label: () => S.record,
  icon: MicrophoneIcon,
  async onTap(context) {
    const recording = await NavigationHelper.startRecord()
    // Passed as a function, so the recording is added only when `addMediaBelowText` calls it.
    if (recording) await addMediaBelowText(context, () => MediaHelper.addRecording(recording))
  },
}
