import { ignoreClickOfThisPress } from './taps.ts'

/** One element that a movement carries, and how it stands at each share of the way: 0 away, 1 in its place. */
export interface MovingPart {
  readonly element: HTMLElement
  readonly pose: (progress: number) => Pose
}

type Pose = Readonly<Partial<Record<'transform' | 'opacity' | 'visibility', string>>>

export interface Pace {
  readonly time: '--m-touch' | '--m-move' | '--m-arrive'
  readonly ease: '--ease-out' | '--ease-in'
}

/** Some browsers slide the pages themselves when a finger goes back from the edge; ours then only change places. */
export const motion = { isDoneByBrowser: false }

/** What slides away takes its shadow along. */
export const shadow = 48

/** Moved by a share of its own way out of the screen, to the right or down; a negative one to the left or up. */
export function offscreenTransform(axis: 'X' | 'Y', share: number): string {
  // What is at rest has no transform: its letters are sharper, and what is fixed in it stays where it belongs.
  return share === 0 ? 'none' : `translate${axis}(calc(${share} * (100% + ${shadow}px)))`
}

/** For a panel that is in sight until it has left. */
export const catchesTaps = { 'data-catches-taps': true } as const

/** In pixels per millisecond; a faster finger decides, wherever the layer is. */
const flick = 0.35
const farEnough = 0.4

/** Whether a layer that a finger has moved by a share of its way goes all of it when the finger lets go. */
export const completesAfterRelease = (share: number, speed: number) =>
  speed > flick || (speed > -flick && share > farEnough)

/** What has come less far nobody has seen yet, so no finger can have meant it. */
const inSight = 0.8

/** How much faster than on average `--ease-out` begins. */
const firstRush = 4

/**
 * Something that comes and goes: several elements that move as one, by themselves or under a finger.
 * By themselves they are moved by the browser's compositor, so that a page at work never makes them stutter.
 */
export class Slide {
  /** How fast the finger was that let it go, in shares of the way per millisecond; the next movement goes on so. */
  speed = 0
  readonly #parts: () => readonly MovingPart[]
  #progress = 0
  #target = 0
  #glides: Animation[] = []

  constructor(parts: () => readonly MovingPart[]) {
    this.#parts = parts
  }

  /** Where it is now, also on its way. */
  get progress(): number {
    const share = this.#glides[0]?.effect?.getComputedTiming().progress ?? 0
    return this.#progress + (this.#target - this.#progress) * share
  }

  /** Puts everything there at once. */
  stand(progress: number): void {
    for (const glide of this.#glides) glide.cancel()
    this.#glides = []
    this.#progress = this.#target = progress
    for (const { element, pose } of this.#parts()) Object.assign(element.style, pose(progress))
  }

  /** Answers false when something else has taken over on the way. */
  async glide(target: number, pace: Pace): Promise<boolean> {
    // What leaves has left its place at once, so that what it covered can take the focus already.
    const from = target < 1 ? Math.min(this.progress, 0.9999) : this.progress
    const timing = timingOf(Math.abs(target - from), this.speed, pace)
    this.speed = 0
    this.stand(from)
    this.#target = target
    const glides = this.#parts().map(({ element, pose }) =>
      element.animate([moving(pose(from)), moving(pose(target))], { ...timing, fill: 'forwards' }),
    )
    this.#glides = glides
    const over = new AbortController()
    const touched = (press: PointerEvent) => this.#giveWay(press)
    window.addEventListener('pointerdown', touched, { capture: true, signal: over.signal })
    try {
      await Promise.all(glides.map(({ finished }) => finished))
    } catch {
      return false
    } finally {
      over.abort()
    }
    this.stand(target)
    return true
  }

  /**
   * Nobody has to wait, or to hit what moves: whoever taps has everything in its place, and touches what belongs there.
   * Only a tap on a row of a panel that leaves was not meant for the page below.
   */
  #giveWay({ pointerType, target }: PointerEvent): void {
    const isCaught = target instanceof Element && target.closest('[data-catches-taps]') !== null
    const isTooEarly = this.#target === 1 && this.progress < inSight
    // The mouse has no second finger that is already on its way.
    if (isCaught || (isTooEarly && pointerType !== 'mouse')) ignoreClickOfThisPress()
    else for (const glide of this.#glides) glide.finish()
  }
}

/** What comes into sight does so at once, and what goes out of it at the end: the compositor moves nothing that fades so. */
const moving = ({ visibility, ...pose }: Pose): Keyframe => pose

/** After a throw the way begins as fast as the finger went: an even speed would take `way / speed`, the curve rushes. */
function timingOf(way: number, speed: number, { time, ease }: Pace) {
  if (motion.isDoneByBrowser || prefersReducedMotion()) return { duration: 1 }
  const usual = milliseconds(time) * Math.sqrt(way)
  if (speed <= 0) return { duration: usual, easing: token(ease) }
  const thrown = Math.min(usual, (firstRush * way) / speed)
  return { duration: Math.max(thrown, milliseconds('--m-touch')), easing: token('--ease-out') }
}

/** The device is set so: things are to change their place, and not go there. */
export const prefersReducedMotion = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches

/** A built style sheet writes 320ms as .32s. */
export function milliseconds(name: string): number {
  const time = token(name)
  return Number.parseFloat(time) * (time.endsWith('ms') ? 1 : 1000)
}

export function token(name: string): string {
  return getComputedStyle(document.documentElement).getPropertyValue(name).trim()
}
