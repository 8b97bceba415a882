/*
 * Opens the recorder on a tap and waits until it returns. Without a recording the tap ends there,
 * and the entry stays as it was.
 */
import { MicrophoneIcon } from '@phosphor-icons/react/Microphone'
import { MediaHelper } from '#app/device/media_helper.ts'
import type { EditButton } from '#app/editor/tools/edit_button.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import { addBelow } from './media_button.ts'

export const recordButton: EditButton = {
  id: 'record',
  label: () => S.record,
  icon: MicrophoneIcon,
  async onTap(tools) {
    const recording = await NavigationHelper.startRecord()
    if (recording) await addBelow(tools, () => MediaHelper.addRecording(recording))
  },
}
