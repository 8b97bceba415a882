import { mediaUrls as mediaAddress } from '#app/bridge/media_urls.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { provider } from '#app/providers/provider.ts'
import type { Ref } from '#app/providers/provider_build.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { audioStateProvider } from './audio_player_state.ts'

/**
 * The app's only audio player. It continues when the page that started it closes, and reports its state to `AudioState`.
 * Browsers allow sound only as a direct response to a tap: call `init` when the page opens, and `resume` when the button is
 * tapped.
 */
class AudioPlayerHelper {
  readonly #ref: Ref
  readonly #player = new Audio()
  #media: DiaryMedia | undefined
  #loading = new AbortController()

  constructor(ref: Ref) {
    this.#ref = ref
    const player = this.#player
    const on = (event: string, update: () => void) =>
      player.addEventListener(event, () => this.#media && update())
    on('durationchange', () => this.#state.updateTotalDuration(toMillis(player.duration)))
    on('timeupdate', () => this.#state.updatePosition(toMillis(player.currentTime)))
    on('ratechange', () => this.#state.updateSpeed(player.playbackRate))
    on('play', () => this.#state.updateState('playing'))
    on('pause', () => {
      // A pause event only counts while a sound is playing, because that of the previous sound may arrive late.
      if (ref.read(audioStateProvider).state === 'playing') this.#state.updateState('paused')
    })
    on('ended', () => this.#state.updateState('completed'))
    // After an error the sound is unloaded, so that the next tap loads it again.
    on('error', () => this.stop())
  }

  /** The loaded sound, even if it isn't playing. */
  get media(): DiaryMedia | undefined {
    return this.#media
  }

  /** Loads a sound, unless it is already loaded. */
  async init(media: DiaryMedia): Promise<void> {
    if (isDeepEqual(media, this.#media)) return
    this.stop()
    this.#media = media
    this.#state.updateUrl(media.path, DiaryMedia.title(media))
    await this.#load(media.path)
  }

  /** Plays the loaded sound. If none is loaded, loads and plays `media`. */
  async resume(media: DiaryMedia): Promise<void> {
    try {
      // Loading and playing must start at once. If `play` waited for the load, the browser wouldn't accept it as a response to
      // the tap any more.
      await Promise.all([this.#media ? undefined : this.init(media), this.#player.play()])
    } catch (error) {
      // If the user pauses the sound right afterwards, `play` fails with an AbortError. That isn't a fault.
      if ((error as Error).name !== 'AbortError') BugHelper.report(error)
    }
  }

  pause(): void {
    this.#player.pause()
  }

  seek(position: number): void {
    if (this.#media) this.#player.currentTime = position / 1000
  }

  setSpeed(speed: number): void {
    this.#player.playbackRate = speed
  }

  stop(): void {
    if (!this.#media) return
    this.#media = undefined
    this.#player.pause()
    this.#player.currentTime = 0
    this.#state.reset()
  }

  get #state() {
    return this.#ref.notifier(audioStateProvider)
  }

  /** Loads a sound. Resolves when the browser knows its duration, or when another sound replaces it. */
  #load(path: string): Promise<void> {
    this.#loading.abort()
    this.#loading = new AbortController()
    const { signal } = this.#loading
    const player = this.#player
    return new Promise((resolve, reject) => {
      signal.addEventListener('abort', () => resolve())
      player.addEventListener('loadedmetadata', () => resolve(), { signal })
      player.addEventListener('error', () => reject(new Error(player.error?.message)), { signal })
      player.src = mediaAddress.url(path)
    })
  }
}

const toMillis = (seconds: number) => (Number.isFinite(seconds) ? Math.round(seconds * 1000) : 0)

export const audioPlayerProvider = provider('audioPlayerProvider', (ref) => new AudioPlayerHelper(ref))
