import { KVHelper } from '#app/bridge/kv_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { VomoEmoji, VomoMapleEmoji } from '#common/records/moods/mood_image_paths.ts'
import { now } from '#common/time/clock.ts'

const moods: readonly string[] = [...Object.values(VomoEmoji), ...Object.values(VomoMapleEmoji)]

/** Longest time in ms between two drops of the avatar that count as one series. The game ends this long after the last drop. */
const maxPause = 3000
const dropsToStart = 5
/** Time in ms that the dropped avatar needs to move back to its place. */
const returnTime = 300

interface Game {
  /** The mood that is hidden behind the avatar. */
  readonly mood: string
  /** The mood that appears with the latest drop, and the position in the window at which it appears. */
  readonly dropped?: { readonly mood: string; readonly from: readonly [x: number, y: number] } | undefined
  /** Whether the game is on: everything but the toys has left the drawer. */
  readonly isOn: boolean
}

/** The avatar in the drawer is a toy: whenever the user drags it away and drops it, another mood appears from behind it. */
class AvatarDragGame extends Notifier<Game> {
  #drops = 0
  #last = 0
  #end: ReturnType<typeof setTimeout> | undefined

  build(): Game {
    this.ref.onDispose(() => clearTimeout(this.#end))
    return { mood: VomoEmoji.happy, isOn: false }
  }

  /** Called when the user has dropped the avatar and it moves back. `place` is the centre of its usual place. */
  drop(place: readonly [x: number, y: number]): void {
    KVHelper.increaseInt()
    const others = moods.filter((mood) => mood !== this.state.mood)
    const mood = others[Math.floor(Math.random() * others.length)] ?? this.state.mood
    this.#drops = now() - this.#last > maxPause ? 1 : this.#drops + 1
    this.#last = now()
    const isOn = this.#drops >= dropsToStart
    setTimeout(() => {
      this.state = { mood, dropped: { mood, from: place }, isOn: isOn || this.state.isOn }
    }, returnTime)
    clearTimeout(this.#end)
    this.#end = setTimeout(() => this.end(), returnTime + maxPause)
  }

  end(): void {
    this.#drops = 0
    this.state = { mood: this.state.mood, isOn: false }
  }
}

export const avatarDragGameProvider = notifierProvider('avatarDragGameProvider', () => new AvatarDragGame())
