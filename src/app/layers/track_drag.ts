import { isField } from './text_field.ts'
import { type Point, trackMouse, trackTouch } from './track_pointer.ts'

interface Drag {
  /** The way that counts as forwards. A wheel turns both ways along it. */
  readonly way: keyof typeof ways
  /** The surface is made to be turned: it follows both ways, and no other movement is meant for it. */
  readonly isWheel?: boolean
  /** The mouse selects text here, and drags nothing. */
  readonly isForFingersOnly?: boolean
  /** A push at the end of a list drags, too. Mostly somebody has only read on, and means nothing by it. */
  readonly beginsAtEnd?: boolean
  /** Whether a finger that comes down here may begin to drag. */
  readonly mayBegin?: (point: Point) => boolean
  /** The finger has come down. */
  readonly onStart?: () => void
  readonly onMove: (distance: number) => void
  /** The speed is in pixels per millisecond. A wheel is let go also by a finger that did not move. */
  readonly onEnd: (distance: number, speed: number) => void
}

const ways = {
  right: { axis: 'x', sign: 1 },
  left: { axis: 'x', sign: -1 },
  down: { axis: 'y', sign: 1 },
  up: { axis: 'y', sign: -1 },
} as const

interface Start extends Point {
  readonly target: Element
}

/** The last of the way tells the speed, and a finger that rested on it has none. */
const flickTime = 100
/** No tap is quite still, and the first pixels of a way do not tell where it leads. On a wheel nothing else is meant. */
const unsteadiness = 6
const unsteadinessOnWheel = 3

/**
 * Lets a finger or the mouse drag a surface away, or turn a wheel. What begins in a field belongs to the
 * field. Whatever inside a surface can still be scrolled that way is scrolled instead, and whoever draws with the finger
 * says so to us as to the browser: by `touch-action`.
 */
export function trackDrag(surface: HTMLElement, drag: Drag): () => void {
  const { axis, sign } = ways[drag.way]
  const distance = (from: Point, to: Point) => sign * (to[axis] - from[axis])
  let start: Start | undefined
  let drags = false
  let trace: Point[] = []

  /** Whether a finger that has come so far drags; undefined as long as it may still be a tap. */
  const isDrag = (start: Start, point: Point): boolean | undefined => {
    const along = distance(start, point)
    if (drag.isWheel) return Math.abs(along) >= unsteadinessOnWheel || undefined
    const across = Math.abs(axis === 'x' ? point.y - start.y : point.x - start.x)
    if (Math.max(Math.abs(along), across) < unsteadiness) return undefined
    return along > across && isFree(start.target, surface, drag)
  }

  const press = {
    onDown(point: Point, target: EventTarget | null) {
      drags = false
      start = undefined
      if (!(target instanceof Element) || isField(target) || drag.mayBegin?.(point) === false) return false
      start = { ...point, target }
      trace = [start]
      drag.onStart?.()
      return true
    },
    onMove(point: Point) {
      if (!start) return false
      if (!drags) {
        const isMeant = isDrag(start, point)
        if (isMeant === false) start = undefined
        if (!start || !isMeant) return false
        drags = true
        // From here on, so that a surface does not jump to the finger. A wheel has a way of a few pixels to make up for.
        if (!drag.isWheel) start = { ...start, ...point }
      }
      trace = [...trace.filter(({ time }) => point.time - time <= flickTime), point]
      drag.onMove(distance(start, point))
      return true
    },
    onUp(time: number) {
      const begun = (drags || drag.isWheel) && start
      drags = false
      start = undefined
      const [first, last] = [trace[0], trace.at(-1)]
      if (!begun || !first || !last) return
      const rested = time - last.time > flickTime || last.time === first.time
      const speed = rested ? 0 : distance(first, last) / (last.time - first.time)
      drag.onEnd(distance(begun, last), speed)
    },
  }
  const done = new AbortController()
  trackTouch(surface, press, done.signal)
  if (!drag.isForFingersOnly) trackMouse(surface, press, done.signal)
  return () => {
    done.abort()
    if (drags) drag.onEnd(0, 0)
  }
}

/** Whether nothing between the finger and the surface wants this movement for itself. */
function isFree(target: Element, surface: Element, { way, beginsAtEnd }: Drag): boolean {
  for (let element: Element | null = target; element; element = element.parentElement) {
    const { touchAction, overflowY } = getComputedStyle(element)
    const pan = `pan-${ways[way].axis}`
    if (!['auto', 'manipulation'].includes(touchAction) && !touchAction.includes(pan)) return false
    const { scrollTop, scrollHeight, clientHeight } = element
    const scrolls = ['auto', 'scroll'].includes(overflowY)
    const left = {
      // At its edge a page comes before everything on it.
      right: 0,
      left: 0,
      down: scrollTop,
      up: scrolls ? scrollHeight - clientHeight - (beginsAtEnd ? scrollTop : 0) : 0,
    }
    // Places in a list may lie between two pixels.
    if (left[way] >= 1) return false
    if (element === surface) return true
  }
  return false
}
