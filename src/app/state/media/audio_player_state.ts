import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'

type AudioPlayState = 'stopped' | 'playing' | 'paused' | 'completed'

/** State of the audio player. Times are in ms. */
interface AudioStateEntity {
  readonly name: string
  /** Address of the loaded sound: a stored media path or a web link. Empty if nothing is loaded. */
  readonly url: string
  readonly state: AudioPlayState
  readonly position: number
  readonly totalDuration: number
  /** Playback speed. 1 is the original speed. */
  readonly speed: number
}

const silence: AudioStateEntity = {
  name: '',
  url: '',
  state: 'stopped',
  position: 0,
  totalDuration: 0,
  speed: 1,
}

class AudioState extends Notifier<AudioStateEntity> {
  build(): AudioStateEntity {
    return silence
  }

  updateUrl(url: string, name: string): void {
    this.state = { ...silence, url, name }
  }

  updatePosition(position: number): void {
    this.state = { ...this.state, position }
  }

  updateState(state: AudioPlayState): void {
    this.state = { ...this.state, state, position: state === 'completed' ? 0 : this.state.position }
  }

  updateTotalDuration(totalDuration: number): void {
    this.state = { ...this.state, totalDuration }
  }

  updateSpeed(speed: number): void {
    this.state = { ...this.state, speed }
  }

  reset(): void {
    this.state = silence
  }
}

export const audioStateProvider = notifierProvider('audioStateProvider', () => new AudioState())
