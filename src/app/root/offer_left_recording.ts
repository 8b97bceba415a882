import { core } from '#app/bridge/core.ts'
import { untilAnswered, whenAnswered } from '#app/bridge/until_answered.ts'
import { withLoading } from '#app/layers/loading.ts'
import { onFirstPage } from '#app/layers/on_first_page.ts'
import { telling } from '#app/layers/telling.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { editMediasProvider } from '#app/state/editing/edit_medias.ts'
import { namedMedia } from '#app/state/media/named_media.ts'
import { recordedMedia } from '#common/records/media/record_info.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { formatDuration } from '#common/time/format_duration.ts'

/** Something ended in the middle of a recording. Whoever closes the question without an answer is asked again. */
export async function offerLeftRecording(container: ProviderContainer): Promise<void> {
  const recording = await whenAnswered(() => core.recordings.left())
  if (!recording) return
  const offer = async () => {
    const isWanted = await NavigationHelper.showWarn({
      content: S.recordingLeft(formatDuration(recording.duration)),
      confirm: S.recordingKeep,
    })
    if (isWanted === null) return
    if (isWanted) {
      // Under the cover nobody begins another entry, whose place this one would take.
      const sound = namedMedia(recordedMedia(recording))
      const media = await withLoading('', () => untilAnswered(() => core.media.saveToLocal(sound, now())))
      void NavigationHelper.editDiary()
      container.notifier(editMediasProvider).addMedias([media])
    }
    // Not before: whoever closes the page now is asked again.
    await whenAnswered(() => core.recordings.end())
  }
  await onFirstPage(() => telling(offer))
}
