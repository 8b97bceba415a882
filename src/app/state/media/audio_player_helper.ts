import { BugHelper } from '#app/bridge/bug_helper.ts'
import { media as mediaAddress } from '#app/bridge/media.ts'
import type { Ref } from '#app/providers/build.ts'
import { provider } from '#app/providers/provider.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { audioStateProvider } from './audio_state.ts'

/**
 * The one player for all sounds of the diary. It goes on when the page that began it closes, and tells `AudioState` what
 * it does. A browser lets it sound only from a tap: load on the way to the page, and play by the button.
 */
class AudioPlayerHelper {
  readonly #ref: Ref
  readonly #player = new Audio()
  #media: DiaryMedia | undefined
  #loading = new AbortController()

  constructor(ref: Ref) {
    this.#ref = ref
    const player = this.#player
    const on = (event: string, tell: () => void) =>
      player.addEventListener(event, () => this.#media && tell())
    on('durationchange', () => this.#state.updateTotalDuration(inMillis(player.duration)))
    on('timeupdate', () => this.#state.updatePosition(inMillis(player.currentTime)))
    on('ratechange', () => this.#state.updateSpeed(player.playbackRate))
    on('play', () => this.#state.updateState('playing'))
    on('pause', () => {
      // The pause of the sound before this one may be told late.
      if (ref.read(audioStateProvider).state === 'playing') this.#state.updateState('paused')
    })
    on('ended', () => this.#state.updateState('completed'))
    // What can't be loaded or breaks off is forgotten, so that the next tap begins anew.
    on('error', () => this.stop())
  }

  /** What is loaded, also while it is silent. */
  get media(): DiaryMedia | undefined {
    return this.#media
  }

  /** Loads a sound, unless it is loaded already. */
  async init(media: DiaryMedia): Promise<void> {
    if (isDeepEqual(media, this.#media)) return
    this.stop()
    this.#media = media
    this.#state.updateUrl(media.path, DiaryMedia.title(media))
    await this.#load(media.path)
  }

  /** Goes on with what is loaded, and loads the media only when that is nothing. */
  async resume(media: DiaryMedia): Promise<void> {
    try {
      // Both at once: after a pause for loading it would no longer count as an answer to the tap.
      await Promise.all([this.#media ? undefined : this.init(media), this.#player.play()])
    } catch (error) {
      // A pause that comes at once takes the play back.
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

  /** Also done when another sound takes its place. */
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

const inMillis = (seconds: number) => (Number.isFinite(seconds) ? Math.round(seconds * 1000) : 0)

export const audioPlayerProvider = provider('audioPlayerProvider', (ref) => new AudioPlayerHelper(ref))
