import { ignoreClickOfThisPress } from './double_taps.ts'

/** An element that moves with a layer, and its style for each progress from 0 (out of view) to 1 (in place). */
export interface MovingPart {
  readonly element: HTMLElement
  readonly pose: (progress: number) => Pose
}

type Pose = Readonly<Partial<Record<'transform' | 'opacity' | 'visibility', string>>>

export interface AnimationTiming {
  readonly time: '--m-touch' | '--m-move' | '--m-arrive'
  readonly ease: '--ease-out' | '--ease-in'
}

/**
 * Some browsers animate the pages themselves when a finger swipes back from the edge. The app's own animations are skipped
 * then.
 */
export const pageAnimation = { isDoneByBrowser: false }

/** Width in px of a layer's shadow, which must move out of view, too. */
export const shadowWidth = 48

/**
 * Returns the transform that moves an element by a share of its way out of view: to the right or down, or with a negative share
 * to the left or up.
 */
export function offscreenTransform(axis: 'X' | 'Y', share: number): string {
  // No transform when in place: text is sharper without one, and fixed elements inside keep their position.
  return share === 0 ? 'none' : `translate${axis}(calc(${share} * (100% + ${shadowWidth}px)))`
}

/** For a panel that is moving out: taps on it don't reach the page below. */
export const catchesTaps = { 'data-catches-taps': true } as const

/** Speed of a flick in px per ms. A faster finger decides alone, however far the layer was dragged. */
const flickSpeed = 0.35
const minDragShare = 0.4

/** Whether a layer that was dragged by a share of its way moves on to the end when the finger is lifted. */
export const completesAfterRelease = (share: number, speed: number) =>
  speed > flickSpeed || (speed > -flickSpeed && share > minDragShare)

/** Progress from which a layer that moves in is visible enough to be tapped on purpose. */
const visibleProgress = 0.8

/** Speed at which `--ease-out` begins, compared to its average speed. */
const initialSpeedFactor = 4

/**
 * Moves several elements together, by an animation or with a finger. The animations run on the browser's compositor, so they
 * stay smooth while the page is busy.
 */
export class Slide {
  /** Speed at which the finger let go, in shares of the way per ms. The next animation begins at this speed. */
  speed = 0
  readonly #parts: () => readonly MovingPart[]
  #progress = 0
  #target = 0
  #animations: Animation[] = []

  constructor(parts: () => readonly MovingPart[]) {
    this.#parts = parts
  }

  /** Current progress, also during an animation. */
  get progress(): number {
    const share = this.#animations[0]?.effect?.getComputedTiming().progress ?? 0
    return this.#progress + (this.#target - this.#progress) * share
  }

  /** Moves everything to this progress at once. */
  jumpTo(progress: number): void {
    for (const animation of this.#animations) animation.cancel()
    this.#animations = []
    this.#progress = this.#target = progress
    for (const { element, pose } of this.#parts()) Object.assign(element.style, pose(progress))
  }

  /** Animates to this progress. Returns false if another movement has interrupted the animation. */
  async animateTo(target: number, pace: AnimationTiming): Promise<boolean> {
    // A layer that moves out leaves its place at once. This makes the page below visible, so that it can take the focus.
    const from = target < 1 ? Math.min(this.progress, 0.9999) : this.progress
    const timing = timingOf(Math.abs(target - from), this.speed, pace)
    this.speed = 0
    this.jumpTo(from)
    this.#target = target
    const animations = this.#parts().map(({ element, pose }) =>
      element.animate([keyframeOf(pose(from)), keyframeOf(pose(target))], { ...timing, fill: 'forwards' }),
    )
    this.#animations = animations
    const abortController = new AbortController()
    const onPress = (press: PointerEvent) => this.#finishOnTouch(press)
    window.addEventListener('pointerdown', onPress, { capture: true, signal: abortController.signal })
    try {
      await Promise.all(animations.map(({ finished }) => finished))
    } catch {
      return false
    } finally {
      abortController.abort()
    }
    this.jumpTo(target)
    return true
  }

  /**
   * A touch finishes the animation: the user neither has to wait nor to hit a moving target. But the tap is ignored if it hits
   * a panel that is moving out, as it isn't meant for the page below, or if the new layer was hardly visible yet.
   */
  #finishOnTouch({ pointerType, target }: PointerEvent): void {
    const isOnLeavingPanel = target instanceof Element && target.closest('[data-catches-taps]') !== null
    const isHardlyVisible = this.#target === 1 && this.progress < visibleProgress
    // A tap may come from a second finger that was already on its way when the new layer appeared. A mouse click can't.
    if (isOnLeavingPanel || (isHardlyVisible && pointerType !== 'mouse')) ignoreClickOfThisPress()
    else for (const animation of this.#animations) animation.finish()
  }
}

/**
 * Animations leave out `visibility`, which the compositor can't animate. Elements become visible at the start and hidden at the
 * end.
 */
const keyframeOf = ({ visibility, ...pose }: Pose): Keyframe => pose

/**
 * After a flick the animation begins at the finger's speed. At a constant speed it would take `distance / speed`, but the easing
 * curve begins faster than its average.
 */
function timingOf(distance: number, speed: number, { time, ease }: AnimationTiming) {
  if (pageAnimation.isDoneByBrowser || prefersReducedMotion()) return { duration: 1 }
  const defaultDuration = cssDuration(time) * Math.sqrt(distance)
  if (speed <= 0) return { duration: defaultDuration, easing: cssVariable(ease) }
  const flickDuration = Math.min(defaultDuration, (initialSpeedFactor * distance) / speed)
  return { duration: Math.max(flickDuration, cssDuration('--m-touch')), easing: cssVariable('--ease-out') }
}

/** Whether the device is set to reduced motion. Elements then change their place without an animation. */
export const prefersReducedMotion = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches

/** Returns the duration in a CSS variable in ms. The built style sheet writes 320ms as .32s. */
export function cssDuration(name: string): number {
  const time = cssVariable(name)
  return Number.parseFloat(time) * (time.endsWith('ms') ? 1 : 1000)
}

export function cssVariable(name: string): string {
  return getComputedStyle(document.documentElement).getPropertyValue(name).trim()
}
