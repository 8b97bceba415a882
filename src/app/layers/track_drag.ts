import { isInField } from './text_field.ts'
import { type Point, trackMouse, trackTouch } from './track_pointer.ts'

interface Drag {
  /**
   * Direction in which the surface can be dragged. A wheel can also be dragged in the opposite direction, which gives negative
   * distances.
   */
  readonly way: keyof typeof ways
  /** Whether the surface is a wheel, as in a date picker. It turns in both directions, and no other gesture applies to it. */
  readonly isWheel?: boolean
  /** Whether only a finger can drag the surface. The mouse is ignored then, so that it can select text. */
  readonly isForFingersOnly?: boolean
  /**
   * Whether a list that is scrolled to its end can be dragged up further. By default it can't, because usually the user only
   * wanted to scroll on.
   */
  readonly beginsAtEnd?: boolean
  /** Returns whether a drag may begin at this point of the screen. */
  readonly mayBegin?: (point: Point) => boolean
  /** Called when a finger or the mouse button is pressed on the surface. */
  readonly onStart?: () => void
  readonly onMove: (distance: number) => void
  /** Called when the finger is lifted. `speed` is in px per ms. A wheel calls this even if the finger didn't move. */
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

/** Length in ms of the last part of a drag, which determines its speed. If the finger rested for this time, the speed is 0. */
const speedTime = 100
/**
 * Distances in px after which a movement is a drag and not a tap. A finger also moves a little during a tap, and the first
 * pixels don't show the direction. A wheel needs less, since other gestures don't apply to it.
 */
const dragThreshold = 6
const wheelThreshold = 3

/**
 * Lets a finger or the mouse drag a surface away, or turn a wheel. A gesture that begins in a text field is left to the field,
 * and an element inside the surface that can still scroll in this direction scrolls instead. Elements that use the finger
 * themselves, for example to draw, must say so by `touch-action`. Returns a function that ends the tracking.
 */
export function trackDrag(surface: HTMLElement, drag: Drag): () => void {
  const { axis, sign } = ways[drag.way]
  const distance = (from: Point, to: Point) => sign * (to[axis] - from[axis])
  let start: Start | undefined
  let isDragging = false
  let recentPoints: Point[] = []

  /** Whether the finger's movement is a drag. Undefined while it may still be a tap. */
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
        // Distances count from the point where the drag was recognized, so that the surface doesn't jump to the finger. For a
        // wheel they count from the first touch.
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

/** Whether no element between the touched one and the surface needs the movement itself, for example to scroll. */
function isFree(target: Element, surface: Element, { way, beginsAtEnd }: Drag): boolean {
  for (let element: Element | null = target; element; element = element.parentElement) {
    const { touchAction, overflowY } = getComputedStyle(element)
    const pan = `pan-${ways[way].axis}`
    if (!['auto', 'manipulation'].includes(touchAction) && !touchAction.includes(pan)) return false
    const { scrollTop, scrollHeight, clientHeight } = element
    const scrolls = ['auto', 'scroll'].includes(overflowY)
    const remaining = {
      // Elements that can scroll sideways don't prevent a horizontal drag.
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
