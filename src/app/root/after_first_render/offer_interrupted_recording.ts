import { core } from '#app/bridge/core.ts'
import { retryCall, retryCallInBackground } from '#app/bridge/retry_call.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { whenHomeIsOnTop } from '#app/layers/when_home_is_on_top.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { editMediasProvider } from '#app/state/editing/edit_medias.ts'
import { ensureMediaName } from '#app/state/media/ensure_media_name.ts'
import { mediaOfRecording } from '#common/records/media/recording_state.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { formatDuration } from '#common/time/format_duration.ts'

/**
 * Offers to keep a sound recording that was interrupted, for example because the page was closed. If the user closes the dialog
 * without an answer, it appears again at the next start.
 */
export async function offerInterruptedRecording(container: ProviderContainer): Promise<void> {
  const recording = await retryCallInBackground(() => core.recordings.findInterrupted())
  if (!recording) return
  const offer = async () => {
    const isWanted = await NavigationHelper.showWarn({
      content: S.recordingLeft(formatDuration(recording.duration)),
      confirm: S.recordingKeep,
    })
    if (isWanted === null) return
    if (isWanted) {
      // While the recording is saved, the loading cover prevents the user from opening an entry. The new entry with the
      // recording would replace it.
      const sound = ensureMediaName(mediaOfRecording(recording))
      const media = await withLoadingCover('', () => retryCall(() => core.media.saveToLocal(sound, now())))
      void NavigationHelper.openEditor()
      container.notifier(editMediasProvider).addMedias([media])
    }
    // Ends the recording in the core. Must run last: if the page is closed before, the recording is offered again.
    await retryCallInBackground(() => core.recordings.end())
  }
  await whenHomeIsOnTop(() => saveOrToast(offer))
}
