/** Limits of a double tap: the longest time in ms and the largest distance in px between its two taps. */
export const doubleTapLimits = { time: 300, distance: 40 } as const

/** Distance in px that a finger may move during a tap. */
export const tapTolerance = 10

/** Attribute for a button that adds, saves or sends something: the second tap of a double tap is ignored. */
export const ignoresDoubleTap = { 'data-acts-once': true } as const

interface Tap {
  readonly time: number
  readonly x: number
  readonly y: number
  readonly control: Element
  /** Position and size of the tapped button at the time of the tap. */
  readonly bounds: DOMRect
}

/** Time in ms after a page or dialog has opened or closed in which the second tap of a double tap is ignored. */
const changeTime = 500

/** A dialog that appears more than this many ms after the last touch has opened by itself, not because of the user. */
const userActionTime = 1000
/** Times in ms that the user needs: `hold` to stop a finger that is already moving, `read` to read a dialog. */
export const reactionTimes = { hold: 250, read: 1000 }

/**
 * Recognizes the second tap of a double tap, so that it can be ignored. It must neither press what the first tap has opened,
 * uncovered or moved there, nor repeat an action that is meant to run once.
 */
export class DoubleTapFilter {
  #last: Tap | undefined
  #firstTap: Tap | undefined
  #pressedAt = Number.NEGATIVE_INFINITY
  #previousPressedAt = Number.NEGATIVE_INFINITY

  /** Call this when a finger or mouse button goes down. */
  press({ timeStamp, clientX: x, clientY: y }: PointerEvent): void {
    this.#previousPressedAt = this.#pressedAt
    this.#pressedAt = timeStamp
    const last = this.#last
    const isNear =
      last &&
      timeStamp - last.time <= doubleTapLimits.time &&
      Math.hypot(x - last.x, y - last.y) <= doubleTapLimits.distance
    this.#firstTap = isNear && isWithin(last.bounds, x, y) ? last : undefined
  }

  /**
   * Whether a tap was meant for the page below, because a dialog had appeared by itself just before. `openedAt` is the time
   * when the dialog appeared.
   */
  isForPageBelow({ timeStamp, detail, target }: MouseEvent, openedAt: number): boolean {
    if (detail === 0 || openedAt - this.#previousPressedAt < userActionTime) return false
    const isInside = target instanceof Element && target.closest('[role="dialog"]') !== null
    return timeStamp - openedAt < (isInside ? reactionTimes.hold : reactionTimes.read)
  }

  /**
   * Whether to ignore a click because it is the second tap of a double tap. `changedAt` is when a page or dialog was last
   * opened or closed.
   */
  isSecondTap(click: MouseEvent, changedAt: number): boolean {
    const { target, timeStamp: time, clientX: x, clientY: y } = click
    // A click with `detail` 0 comes from a key, not from a tap.
    if (!(target instanceof Element) || click.detail === 0) return false
    const control = target.closest('a, button, input') ?? target
    const last = this.#last
    this.#last = { time, x, y, control, bounds: control.getBoundingClientRect() }
    // On phones the `detail` of a click is always 1. For a mouse it is 2 or more if the clicks follow each other as fast as a
    // double click in the system's settings.
    const isMouse = 'pointerType' in click && click.pointerType === 'mouse'
    const firstTap = isMouse ? (click.detail > 1 ? last : undefined) : this.#firstTap
    if (!firstTap) return false
    return (
      control !== firstTap.control || control.matches('[data-acts-once]') || time - changedAt < changeTime
    )
  }
}

function isWithin({ left, right, top, bottom }: DOMRect, x: number, y: number): boolean {
  return x >= left && x <= right && y >= top && y <= bottom
}

/**
 * Ignores the click that follows when the pressed finger or mouse button is lifted. Otherwise it would hit whatever has moved
 * below the finger meanwhile.
 */
export function ignoreClickOfThisPress(): void {
  const abortController = new AbortController()
  const onClick = (event: MouseEvent) => {
    abortController.abort()
    // A click with `detail` 0 comes from a key, so it isn't the one to ignore.
    if (event.detail === 0) return
    event.stopPropagation()
    event.preventDefault()
  }
  const options = { capture: true, signal: abortController.signal }
  window.addEventListener('click', onClick, options)
  window.addEventListener('pointerdown', () => abortController.abort(), options)
}
