import { isInField } from './text_field.ts'
import { type Point, trackMouse, trackTouch } from './track_pointer.ts'

interface Drag {
  /** Direction in which distances are positive. A wheel turns in both directions. */
  readonly way: keyof typeof ways
  /** The surface only exists to be turned. It follows in both directions, and other gestures don't apply to it. */
  readonly isWheel?: boolean
  /** Whether the mouse is ignored, because it selects text here. */
  readonly isForFingersOnly?: boolean
  /** Whether a drag may also begin when a list is scrolled to its end. Usually the user only wanted to scroll on. */
  readonly beginsAtEnd?: boolean
  /** Whether a drag may begin at this point. */
  readonly mayBegin?: (point: Point) => boolean
  /** Called when the finger touches the surface. */
  readonly onStart?: () => void
  readonly onMove: (distance: number) => void
  /** `speed` is in px per ms. For a wheel this is also called if the finger didn't move. */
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

/** Time in ms before the finger was lifted that determines the speed. A finger that rested during this time has speed 0. */
const speedTime = 100
/**
 * Distances in px from which a movement is a drag. A finger also moves a little during a tap, and the first pixels don't show
 * the direction. A wheel needs less, since other gestures don't apply to it.
 */
const dragThreshold = 6
const wheelThreshold = 3

/**
 * Lets a finger or the mouse drag a surface away, or turn a wheel. Gestures that begin in a text field are left to the field,
 * and elements inside the surface that can still be scrolled in this direction are scrolled instead. Elements that use the
 * finger themselves, for example to draw, must say so by `touch-action`. Returns a function that stops tracking.
 */
export function trackDrag(surface: HTMLElement, drag: Drag): () => void {
  const { axis, sign } = ways[drag.way]
  const distance = (from: Point, to: Point) => sign * (to[axis] - from[axis])
  let start: Start | undefined
  let isDragging = false
  let recentPoints: Point[] = []

  /** Whether the movement is a drag. Undefined while it may still be a tap. */
  const isDrag = (start: Start, point: Point): boolean | undefined => {
    const along = distance(start, point)
    if (drag.isWheel) return Math.abs(along) >= wheelThreshold || undefined
    const across = Math.abs(axis === 'x' ? point.y - start.y : point.x - start.x)
    if (Math.max(Math.abs(along), across) < dragThreshold) return undefined
    return along > across && isFree(start.target, surface, drag)
  }

  const press = {
    onDown(point: Point, target: EventTarget | null) {
      isDragging = false
      start = undefined
      if (!(target instanceof Element) || isInField(target) || drag.mayBegin?.(point) === false) return false
      start = { ...point, target }
      recentPoints = [start]
      drag.onStart?.()
      return true
    },
    onMove(point: Point) {
      if (!start) return false
      if (!isDragging) {
        const isDragNow = isDrag(start, point)
        if (isDragNow === false) start = undefined
        if (!start || !isDragNow) return false
        isDragging = true
        // The drag is measured from here, so that the surface doesn't jump to the finger. A wheel makes up for the few pixels.
        if (!drag.isWheel) start = { ...start, ...point }
      }
      recentPoints = [...recentPoints.filter(({ time }) => point.time - time <= speedTime), point]
      drag.onMove(distance(start, point))
      return true
    },
    onUp(time: number) {
      const dragStart = (isDragging || drag.isWheel) && start
      isDragging = false
      start = undefined
      const [first, last] = [recentPoints[0], recentPoints.at(-1)]
      if (!dragStart || !first || !last) return
      const isResting = time - last.time > speedTime || last.time === first.time
      const speed = isResting ? 0 : distance(first, last) / (last.time - first.time)
      drag.onEnd(distance(dragStart, last), speed)
    },
  }
  const abortController = new AbortController()
  trackTouch(surface, press, abortController.signal)
  if (!drag.isForFingersOnly) trackMouse(surface, press, abortController.signal)
  return () => {
    abortController.abort()
    if (isDragging) drag.onEnd(0, 0)
  }
}

/** Whether no element between the finger and the surface uses this movement itself. */
function isFree(target: Element, surface: Element, { way, beginsAtEnd }: Drag): boolean {
  for (let element: Element | null = target; element; element = element.parentElement) {
    const { touchAction, overflowY } = getComputedStyle(element)
    const pan = `pan-${ways[way].axis}`
    if (!['auto', 'manipulation'].includes(touchAction) && !touchAction.includes(pan)) return false
    const { scrollTop, scrollHeight, clientHeight } = element
    const scrolls = ['auto', 'scroll'].includes(overflowY)
    const remaining = {
      // Horizontal swipes from the edge belong to the page, even if something on it could scroll.
      right: 0,
      left: 0,
      down: scrollTop,
      up: scrolls ? scrollHeight - clientHeight - (beginsAtEnd ? scrollTop : 0) : 0,
    }
    // Scroll positions may be off by a fraction of a pixel.
    if (remaining[way] >= 1) return false
    if (element === surface) return true
  }
  return false
}
