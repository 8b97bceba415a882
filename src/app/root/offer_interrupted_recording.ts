import { core } from '#app/bridge/core.ts'
import { retryCall, retryCallInBackground } from '#app/bridge/retry_call.ts'
import { withLoading } from '#app/layers/loading.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { whenHomeIsOnTop } from '#app/layers/when_home_is_on_top.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { editMediasProvider } from '#app/state/editing/edit_medias.ts'
import { withMediaKey } from '#app/state/media/with_media_key.ts'
import { recordedMedia } from '#common/records/media/record_info.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { formatDuration } from '#common/time/format_duration.ts'

/** Something ended in the middle of a recording. Whoever closes the question without an answer is asked again. */
export async function offerInterruptedRecording(container: ProviderContainer): Promise<void> {
  const recording = await retryCallInBackground(() => core.recordings.left())
  if (!recording) return
  const offer = async () => {
    const isWanted = await NavigationHelper.showWarn({
      content: S.recordingLeft(formatDuration(recording.duration)),
      confirm: S.recordingKeep,
    })
    if (isWanted === null) return
    if (isWanted) {
      // Under the cover nobody begins another entry, whose place this one would take.
      const sound = withMediaKey(recordedMedia(recording))
      const media = await withLoading('', () => retryCall(() => core.media.saveToLocal(sound, now())))
      void NavigationHelper.editDiary()
      container.notifier(editMediasProvider).addMedias([media])
    }
    // Not before: whoever closes the page now is asked again.
    await retryCallInBackground(() => core.recordings.end())
  }
  await whenHomeIsOnTop(() => saveOrToast(offer))
}
