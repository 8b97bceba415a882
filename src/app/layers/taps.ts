/** Two taps that mean one thing are no further apart, in milliseconds and in pixels. */
export const doubleTap = { time: 300, way: 40 } as const

/** In pixels: no tap is quite still. */
export const tapTolerance = 10

/** For a button that adds, saves or sends: it does so once, however fast the finger knocks. */
export const ignoresDoubleTap = { 'data-acts-once': true } as const

interface Tap {
  readonly time: number
  readonly x: number
  readonly y: number
  readonly control: Element
  /** Where it stood. */
  readonly place: DOMRect
}

/** How long a page that has changed still counts as new. */
const newness = 500

/** What opens so long after the last touch has come by itself. */
const called = 1000
/** Nobody can hold back a finger faster than this, or knows what a dialog says. */
export const reactionTimes = { hold: 250, read: 1000 }

/**
 * Knows the taps that only double the one before. A double tap means what its first tap has found: nothing that it has
 * opened, laid bare or put in that place, and no second time what is to be done once.
 */
export class DoubleTapFilter {
  #last: Tap | undefined
  #doubled: Tap | undefined
  #pressed = Number.NEGATIVE_INFINITY
  #pressedBefore = Number.NEGATIVE_INFINITY

  /** A finger or the mouse comes down. */
  press({ timeStamp, clientX: x, clientY: y }: PointerEvent): void {
    this.#pressedBefore = this.#pressed
    this.#pressed = timeStamp
    const last = this.#last
    const isNear =
      last && timeStamp - last.time <= doubleTap.time && Math.hypot(x - last.x, y - last.y) <= doubleTap.way
    this.#doubled = isNear && isWithin(last.place, x, y) ? last : undefined
  }

  /** Whether this tap was meant for what lay there before: a dialog has come by itself, at that time. */
  isForPageBelow({ timeStamp, detail, target }: MouseEvent, came: number): boolean {
    if (detail === 0 || came - this.#pressedBefore < called) return false
    const isInside = target instanceof Element && target.closest('[role="dialog"]') !== null
    return timeStamp - came < (isInside ? reactionTimes.hold : reactionTimes.read)
  }

  /** Whether this click has no meaning of its own. What lies open has changed at that time. */
  isIdle(click: MouseEvent, changed: number): boolean {
    const { target, timeStamp: time, clientX: x, clientY: y } = click
    // Keys make clicks, too.
    if (!(target instanceof Element) || click.detail === 0) return false
    const control = target.closest('a, button, input') ?? target
    const last = this.#last
    this.#last = { time, x, y, control, place: control.getBoundingClientRect() }
    // Phones call every tap the first one. For a mouse the system knows how fast its owner is.
    const isMouse = 'pointerType' in click && click.pointerType === 'mouse'
    const before = isMouse ? (click.detail > 1 ? last : undefined) : this.#doubled
    if (!before) return false
    return control !== before.control || control.matches('[data-acts-once]') || time - changed < newness
  }
}

function isWithin({ left, right, top, bottom }: DOMRect, x: number, y: number): boolean {
  return x >= left && x <= right && y >= top && y <= bottom
}

/** When the finger is lifted, whatever has come under it meanwhile would take the click for its own. */
export function ignoreClickOfThisPress(): void {
  const over = new AbortController()
  const onClick = (event: MouseEvent) => {
    over.abort()
    // That of a key is none of a press.
    if (event.detail === 0) return
    event.stopPropagation()
    event.preventDefault()
  }
  const options = { capture: true, signal: over.signal }
  window.addEventListener('click', onClick, options)
  window.addEventListener('pointerdown', () => over.abort(), options)
}
