import { lockPage } from '#app/bridge/connection.ts'
import { BiometricsHelper } from '#app/device/biometrics_helper.ts'
import { isChoosingFiles } from '#app/device/file_chooser.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { audioPlayerProvider } from '#app/state/media/play_audio.ts'
import { proConfigStateProvider } from '#app/state/preferences/lock_settings_moods_and_places.ts'
import { ProConfigMapper } from '#common/records/preferences/lock_and_mood_config.ts'
import { now } from '#common/time/clock.ts'
import { aMinute } from '#common/time/durations.ts'

/**
 * Locks the diary when the page is hidden, if the user has chosen that. On a phone the page is also hidden while the user picks
 * a photo or unlocks with a fingerprint. Then it is only locked after a minute.
 */
export function lockWhenHidden(container: ProviderContainer): () => void {
  let deadline = Number.POSITIVE_INFINITY
  let timer: ReturnType<typeof setTimeout> | undefined
  const lock = () => {
    deadline = Number.POSITIVE_INFINITY
    // Runs even if the diary is already locked: a passcode that was just entered may still be on its way to the core.
    if (!ProConfigMapper.showLockWhenBackground(container.read(proConfigStateProvider))) return
    stopPlaying(container)
    lockPage()
  }
  const onChange = () => {
    clearTimeout(timer)
    if (document.hidden) {
      const gracePeriod = isChoosingFiles() || BiometricsHelper.isAsking ? aMinute : 0
      deadline = now() + gracePeriod
      if (gracePeriod === 0) lock()
      else timer = setTimeout(lock, gracePeriod)
    } else {
      // Phones pause the timers of hidden pages, so the time is checked again when the page becomes visible. `performance.now()`
      // would stand still while the phone sleeps.
      if (now() >= deadline) lock()
      deadline = Number.POSITIVE_INFINITY
    }
  }
  document.addEventListener('visibilitychange', onChange)
  return () => {
    clearTimeout(timer)
    document.removeEventListener('visibilitychange', onChange)
  }
}

/**
 * Stops videos and sound. Fullscreen videos, picture-in-picture windows and sound would otherwise continue while the diary is
 * locked.
 */
function stopPlaying(container: ProviderContainer): void {
  if (document.fullscreenElement) void document.exitFullscreen().catch(() => {})
  if (document.pictureInPictureElement) void document.exitPictureInPicture().catch(() => {})
  container.read(audioPlayerProvider).pause()
  for (const player of document.querySelectorAll('video')) player.pause()
}
