import { KVHelper } from '#app/bridge/kv_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { VomoEmoji, VomoMapleEmoji } from '#common/records/moods/vomo_emoji.ts'
import { now } from '#common/time/clock.ts'

const moods: readonly string[] = [...Object.values(VomoEmoji), ...Object.values(VomoMapleEmoji)]

/** Two drops no further apart belong to one run, and the game ends so long after the last. */
const pause = 3000
const dropsToBegin = 5
/** The avatar is back in its place then. */
const wayBack = 300

interface Game {
  /** The mood that hides behind the avatar. */
  readonly mood: string
  /** The mood that the last drop has shaken out, and where the avatar was then, in the window. */
  readonly dropped?: { readonly mood: string; readonly from: readonly [x: number, y: number] } | undefined
  /** Whether all but the toys has left the drawer. */
  readonly isOn: boolean
}

/** The avatar in the drawer is a toy: each time somebody drops it, another mood comes out from behind it. */
class DrawerGame extends Notifier<Game> {
  #drops = 0
  #last = 0
  #end: ReturnType<typeof setTimeout> | undefined

  build(): Game {
    this.ref.onDispose(() => clearTimeout(this.#end))
    return { mood: VomoEmoji.happy, isOn: false }
  }

  /** The avatar is on its way back to its place, whose middle is there. */
  drop(place: readonly [x: number, y: number]): void {
    KVHelper.increaseInt()
    const others = moods.filter((mood) => mood !== this.state.mood)
    const mood = others[Math.floor(Math.random() * others.length)] ?? this.state.mood
    this.#drops = now() - this.#last > pause ? 1 : this.#drops + 1
    this.#last = now()
    const isOn = this.#drops >= dropsToBegin
    setTimeout(() => {
      this.state = { mood, dropped: { mood, from: place }, isOn: isOn || this.state.isOn }
    }, wayBack)
    clearTimeout(this.#end)
    this.#end = setTimeout(() => this.end(), wayBack + pause)
  }

  end(): void {
    this.#drops = 0
    this.state = { mood: this.state.mood, isOn: false }
  }
}

export const drawerGameProvider = notifierProvider('drawerGameProvider', () => new DrawerGame())
