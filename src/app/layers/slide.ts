import { ignoreClickOfThisPress } from './double_taps.ts'

/**
 * An element that moves when a page or panel opens or closes, and its style for each progress from 0 (out of view) to 1 (in
 * place).
 */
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
 * Whether the browser itself animates the change of pages, as some do when a finger swipes back from the edge. The app's own
 * animation is skipped then.
 */
export const pageAnimation = { isDoneByBrowser: false }

/** Width in px of the shadow around a page or panel. The shadow must move out of view too. */
export const shadowWidth = 48

/**
 * Returns the CSS transform that moves an element by a share of its way out of view: to the right or down, or with a negative
 * share to the left or up.
 */
export function offscreenTransform(axis: 'X' | 'Y', share: number): string {
  // An element in place has no transform: its text is sharper without one, and fixed elements inside keep their position.
  return share === 0 ? 'none' : `translate${axis}(calc(${share} * (100% + ${shadowWidth}px)))`
}

/** Attribute for a panel that is moving out: a tap on it is ignored, so that it doesn't hit the page below. */
export const catchesTaps = { 'data-catches-taps': true } as const

/**
 * Speed of a flick in px per ms. After a faster movement only its direction decides whether the dragged panel opens or closes,
 * not the distance.
 */
const flickSpeed = 0.35
const minDragShare = 0.4

/**
 * Whether a dragged page or panel moves on in the same direction when the finger is lifted, instead of back. `share` is the
 * part of the way that it was dragged, from 0 to 1.
 */
export const completesAfterRelease = (share: number, speed: number) =>
  speed > flickSpeed || (speed > -flickSpeed && share > minDragShare)

/** Progress from 0 to 1 at which an opening page or dialog is visible enough to be tapped on purpose. */
const visibleProgress = 0.8

/** Speed at the start of an animation with the easing `--ease-out`, as a multiple of its average speed. */
const initialSpeedFactor = 4

/**
 * Moves the elements of a page or panel together, by an animation or with a finger. The animations run on the browser's
 * compositor, so they stay smooth while the page is busy.
 */
export class Slide {
  /** Speed at which the finger let go, in shares of the whole distance per ms. The next animation begins at this speed. */
  speed = 0
  readonly #parts: () => readonly MovingPart[]
  #progress = 0
  #target = 0
  #animations: Animation[] = []

  constructor(parts: () => readonly MovingPart[]) {
    this.#parts = parts
  }

  /** How far the page or panel has moved in, from 0 (out of view) to 1 (in place), also during an animation. */
  get progress(): number {
    const share = this.#animations[0]?.effect?.getComputedTiming().progress ?? 0
    return this.#progress + (this.#target - this.#progress) * share
  }

  /** Moves all elements without an animation to a progress from 0 (out of view) to 1 (in place). */
  jumpTo(progress: number): void {
    for (const animation of this.#animations) animation.cancel()
    this.#animations = []
    this.#progress = this.#target = progress
    for (const { element, pose } of this.#parts()) Object.assign(element.style, pose(progress))
  }

  /**
   * Animates all elements to a progress from 0 (out of view) to 1 (in place). Returns false if another movement has interrupted
   * the animation.
   */
  async animateTo(target: number, pace: AnimationTiming): Promise<boolean> {
    // A closing page starts slightly out of its place. This makes the page below visible at once, so that it can take the
    // focus.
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
   * Handles a touch during an animation. Usually it ends the animation, so that the user neither has to wait nor to hit a
   * moving target. But the tap is ignored if it hits a panel that is moving out, or if the new page or dialog is hardly visible
   * yet.
   */
  #finishOnTouch({ pointerType, target }: PointerEvent): void {
    const isOnLeavingPanel = target instanceof Element && target.closest('[data-catches-taps]') !== null
    const isHardlyVisible = this.#target === 1 && this.progress < visibleProgress
    // A tap may come from a second finger that was already on its way to the screen when the new page or dialog appeared. With
    // a mouse that can't happen.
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
 * Returns the duration and easing of an animation. After a flick it begins at the finger's speed. At a constant speed it would
 * take `distance / speed`, but the easing curve begins faster than its average.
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

/** Returns the duration that a CSS variable contains, in ms. The built style sheet writes 320ms as .32s. */
export function cssDuration(name: string): number {
  const time = cssVariable(name)
  return Number.parseFloat(time) * (time.endsWith('ms') ? 1 : 1000)
}

export function cssVariable(name: string): string {
  return getComputedStyle(document.documentElement).getPropertyValue(name).trim()
}
