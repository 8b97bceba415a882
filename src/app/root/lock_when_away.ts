import { lockPage } from '#app/bridge/connection.ts'
import { BiometricsHelper } from '#app/device/biometrics_helper.ts'
import { isChoosingFiles } from '#app/device/file_chooser.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { audioPlayerProvider } from '#app/state/media/audio_player_helper.ts'
import { proConfigStateProvider } from '#app/state/preferences/pro_config_state.ts'
import { ProConfigMapper } from '#common/records/preferences/pro_config.ts'
import { aMinute } from '#common/time/durations.ts'

/**
 * Locks the diary when it is put away, before anything else can be drawn. On a phone it is also out of sight while somebody
 * chooses a photo for it, or shows the device their finger: they have a minute for that.
 */
export function lockWhenAway(container: ProviderContainer): () => void {
  let end = Number.POSITIVE_INFINITY
  let timer: ReturnType<typeof setTimeout> | undefined
  const lock = () => {
    end = Number.POSITIVE_INFINITY
    // A code may be on its way to the core: the lock page is put away, too.
    if (!ProConfigMapper.showLockWhenBackground(container.read(proConfigStateProvider))) return
    stopPlaying(container)
    lockPage()
  }
  const onChange = () => {
    clearTimeout(timer)
    if (document.hidden) {
      const patience = isChoosingFiles() || BiometricsHelper.isAsking ? aMinute : 0
      end = performance.now() + patience
      if (patience === 0) lock()
      else timer = setTimeout(lock, patience)
    } else {
      // A phone lets no timer of a sleeping page run.
      if (performance.now() >= end) lock()
      end = Number.POSITIVE_INFINITY
    }
  }
  document.addEventListener('visibilitychange', onChange)
  return () => {
    clearTimeout(timer)
    document.removeEventListener('visibilitychange', onChange)
  }
}

/** Neither on the whole screen, nor in a window of its own, nor aloud does a locked diary go on. */
function stopPlaying(container: ProviderContainer): void {
  if (document.fullscreenElement) void document.exitFullscreen().catch(() => {})
  if (document.pictureInPictureElement) void document.exitPictureInPicture().catch(() => {})
  container.read(audioPlayerProvider).pause()
  for (const player of document.querySelectorAll('video')) player.pause()
}
